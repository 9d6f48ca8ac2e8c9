import { useState } from 'react'
import { Button } from '~/ui/controls/Button'
import { codeOf } from '~/ui/dialogs/codeOf'
import { openDialog } from '~/ui/dialogs/openDialog'
import { useWatch } from '~/ui/useWatch'
import type { AgreementLink } from '../agreements'
import { ConsentNotifier } from './ConsentNotifier'
import { consentPieces } from './consentText'
import css from './PrivacyDialog.module.css'
import { isAskingForConsent } from './WelcomePage'

interface Props {
  start: () => Promise<boolean>
  close: (agreed: boolean) => void
}

/** Asks the user for the consent to the privacy notice. Gives whether they have agreed. */
export async function showPrivacyDialog(start: Props['start']): Promise<boolean> {
  isAskingForConsent.set(true)
  const agreed = await openDialog<boolean>((close) => <PrivacyDialog start={start} close={close} />, {
    label: '个人信息保护指引',
    dismissible: false,
    barrier: 'clear',
    still: true,
  })
  // After a consent the start may open another page, which closes this dialog without an answer.
  return agreed !== false
}

async function open(agreement: AgreementLink): Promise<void> {
  const code = await codeOf(import('../agreements'))
  await code?.openAgreement(agreement)
}

function PrivacyDialog({ start, close }: Props) {
  const [consent] = useState(() => new ConsentNotifier(start, close))
  const { running, errorText } = useWatch(consent)
  return (
    <div className={css.card}>
      <h2 className={css.title}>个人信息保护指引</h2>
      <div className={css.notice}>
        {consentPieces().map((piece, index) =>
          typeof piece === 'string' ? (
            piece
          ) : (
            <button
              key={index}
              type="button"
              className={css.link}
              onClick={() => running !== 'agreeing' && void open(piece)}
            >
              {piece.label}
            </button>
          ),
        )}
      </div>
      <Button
        wide
        className={css.agree}
        disabled={running !== null}
        busy={running === 'agreeing'}
        onClick={() => void consent.agree()}
      >
        同意
      </Button>
      {errorText && (
        <p className={css.error} role="alert">
          {errorText}
        </p>
      )}
      <Button kind="text" disabled={running !== null} onClick={() => void consent.refuse()}>
        不同意并退出
      </Button>
    </div>
  )
}
