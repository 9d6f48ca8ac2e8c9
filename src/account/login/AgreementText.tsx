import { Fragment } from 'react'
import { type AgreementLink, buildAgreementLinks } from '../agreements'
import css from './AgreementText.module.css'

interface Props {
  /** The words before the agreements, such as "我已阅读并同意". */
  start: string
  huawei?: boolean
  onOpen: (link: AgreementLink) => void
}

/** A sentence that ends in the names of the agreements; a tap on a name opens its text. */
export function AgreementText({ start, huawei, onOpen }: Props) {
  return (
    <>
      {start}
      {buildAgreementLinks(huawei).map((link, index) => (
        <Fragment key={link.label}>
          {joint(index)}
          <button
            type="button"
            className={css.link}
            onClick={(event) => {
              event.stopPropagation()
              onOpen(link)
            }}
          >
            {link.label}
          </button>
        </Fragment>
      ))}
    </>
  )
}

const joint = (index: number) => ['', '和'][index] ?? '以及'
