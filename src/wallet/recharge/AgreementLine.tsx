import { currentEdition } from '~/core/editions'
import { openWebView } from '~/media/public'
import css from './AgreementLine.module.css'

function openRechargeAgreement(): void {
  const { urls, brand } = currentEdition()
  void openWebView(urls.web + brand.texts.rechargeAgreement, { title: '用户充值约定' })
}

interface Props {
  /** The text before the link to the customer service. */
  words: string
  service: string
  onService: () => void
}

/** The agreement that users accept by paying, and a link to the customer service. */
export function AgreementLine({ words, service, onService }: Props) {
  return (
    <p className={css.line}>
      充值即同意
      <button type="button" onClick={openRechargeAgreement}>
        《用户充值约定》
      </button>
      <br />
      {words}
      <button type="button" onClick={onService}>
        {service}
      </button>
    </p>
  )
}
