import type { ReactNode } from 'react'
import { usePage } from '~/navigation/usePage'
import { Button } from '~/ui/controls/Button'
import { Checkbox } from '~/ui/controls/Checkbox'
import { NavBar } from '~/ui/controls/NavBar'
import { dismissKeyboard } from '~/ui/helpers/dismissKeyboard'
import { PageTopBackground } from '~/ui/pictures/PageTopBackground'
import { useWatch } from '~/ui/useWatch'
import { AgreementLink } from './useVerification'
import { verifyAgreementProvider } from './VerifyAgreementNotifier'
import css from './VerifyPage.module.css'

interface Props {
  title: string
  subtitle: string
  children: ReactNode
  button: string
  /** False while something is missing. */
  ready?: boolean
  onButton: () => void
  /** What the user agrees to; the link to the agreement follows it. */
  consent: string
}

/** The layout that the pages for proving name and face share. */
export function VerifyPage({ title, subtitle, children, button, ready = true, onButton, consent }: Props) {
  const { signal } = usePage()
  const { agreed, busy } = useWatch(verifyAgreementProvider)
  return (
    <div
      className={css.page}
      onPointerDown={({ target }) => {
        if (!(target as Element).closest('label, input, button')) dismissKeyboard()
      }}
    >
      <PageTopBackground className={css.sky} />
      <NavBar clear title="" />
      <main className={css.column}>
        <h1 className={css.title}>{title}</h1>
        <p className={css.subtitle}>{subtitle}</p>
        {children}
        <Button wide busy={busy} disabled={!ready} className={css.button} onClick={onButton}>
          {button}
        </Button>
        <div className={css.consent}>
          <Checkbox checked={agreed} onChange={() => verifyAgreementProvider().toggleAgreed()}>
            {consent}
          </Checkbox>
          <AgreementLink page={signal} />
        </div>
      </main>
    </div>
  )
}
