import { Asset } from '~/ui/pictures/Asset'
import type { AgreementLink } from '../agreements'
import { AgreementText } from './AgreementText'
import css from './LoginAgreementRow.module.css'

interface Props {
  agreed: boolean
  huawei?: boolean
  /** The folder with the pictures of the checkbox. */
  folder?: string
  onToggle: () => void
  onOpen: (link: AgreementLink) => void
}

/** The agreements below the login buttons, with the checkbox that accepts them. */
export function LoginAgreementRow({ agreed, huawei = false, onToggle, onOpen, ...props }: Props) {
  const { folder = 'assets/images/login/' } = props
  return (
    <div className={css.row} data-long={huawei}>
      {/* biome-ignore lint/a11y/useSemanticElements: the native box cannot take this look */}
      <button
        type="button"
        role="checkbox"
        aria-checked={agreed}
        aria-label="同意服务协议和隐私政策"
        className={css.mark}
        onClick={onToggle}
      >
        <span className={css.hint} data-hidden={agreed} aria-hidden="true">
          请同意勾选
        </span>
        <Asset
          name={`${folder}icon_agreement_${agreed ? '' : 'un'}checked.png`}
          width={14}
          height={14}
          fallback={<span className={css.circle} data-agreed={agreed} />}
        />
      </button>
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: the text is only a larger target for the checkbox */}
      <p className={css.text} onClick={onToggle}>
        <AgreementText start="我已阅读并同意" huawei={huawei} onOpen={onOpen} />
      </p>
    </div>
  )
}
