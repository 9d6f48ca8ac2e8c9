import { useEffect, useState } from 'react'
import { push } from '~/navigation/navigation'
import { fetchAhead } from '~/navigation/pages'
import { usePage } from '~/navigation/usePage'
import { Button } from '~/ui/controls/Button'
import { Asset } from '~/ui/pictures/Asset'
import { useWatch } from '~/ui/useWatch'
import { openAgreement } from '../agreements'
import { internalChannelTaps } from './internalChannelTaps'
import { LoginAgreement } from './LoginAgreement'
import { LoginAgreementRow } from './LoginAgreementRow'
import css from './LoginLandingPage.module.css'

const HIDDEN_ENTRY_HEIGHT = 180

/** Where everybody starts who is not logged in: the ways to log in, and the agreements that come first. */
export default function LoginLandingPage() {
  const { signal } = usePage()
  const [agreement] = useState(() => new LoginAgreement(signal))
  const [tapTop] = useState(() => internalChannelTaps(signal))
  const agreed = useWatch(agreement)
  useEffect(() => fetchAhead('/phone-login'), [])
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: not for users
    <main
      className={css.page}
      onClick={({ currentTarget, clientY }) => {
        if (clientY - currentTarget.getBoundingClientRect().top < HIDDEN_ENTRY_HEIGHT) void tapTop()
      }}
    >
      <Asset name="assets/images/login/login_bg.png" className={css.picture} />
      <Asset name="assets/images/login/login_title.png" className={css.title} />
      <div className={css.card}>
        <Asset
          name="assets/images/login/login_logo.png"
          className={css.logo}
          fallback={<span className={css.logo} />}
        />
        <Button
          kind="outlined"
          wide
          className={css.button}
          onClick={() => void agreement.require(() => void push('/phone-login'))}
        >
          手机号登录
        </Button>
      </div>
      <LoginAgreementRow
        agreed={agreed}
        onToggle={() => agreement.toggle()}
        onOpen={(link) => openAgreement(link, signal)}
      />
    </main>
  )
}
