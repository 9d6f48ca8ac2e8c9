import { useEffect, useState } from 'react'
import { usePage } from '~/navigation/usePage'
import { Button } from '~/ui/controls/Button'
import { HiddenTitle } from '~/ui/controls/HiddenTitle'
import { LoadingLayer } from '~/ui/feedback/LoadingLayer'
import { Asset } from '~/ui/pictures/Asset'
import { useWatch } from '~/ui/useWatch'
import { openAgreement } from '../agreements'
import { HuaweiLogin } from './HuaweiLogin'
import { internalChannelTaps } from './internalChannelTaps'
import { LoginAgreementRow } from './LoginAgreementRow'
import { LoginLandingNotifier, offersHuawei } from './LoginLandingNotifier'
import css from './LoginLandingPage.module.css'

const HIDDEN_ENTRY_HEIGHT = 180

/** The first page for users who aren't logged in: the ways to log in, and the agreements that come first. */
export default function LoginLandingPage() {
  const { signal } = usePage()
  const [login] = useState(() => new LoginLandingNotifier(signal))
  const [tapTop] = useState(() => internalChannelTaps(signal))
  const state = useWatch(login)
  const agreed = useWatch(login.agreement)
  useEffect(() => void login.prepare(), [login])
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the hidden entry is for the company's staff
    <main
      className={css.page}
      data-ready={state.isReady}
      onClick={({ currentTarget, clientY }) => {
        if (clientY - currentTarget.getBoundingClientRect().top < HIDDEN_ENTRY_HEIGHT) void tapTop()
      }}
    >
      <HiddenTitle name="登录" />
      <Asset name="assets/images/login/login_bg.png" className={css.picture} />
      <Asset name="assets/images/login/login_title.png" className={css.title} />
      <div className={css.card}>
        <Asset
          name="assets/images/login/login_logo.png"
          className={css.logo}
          fallback={<span className={css.logo} />}
        />
        <HuaweiLogin login={login}>
          <Button wide onClick={() => login.logInByWeChat()}>
            <Asset name="assets/images/login/login_wx.png" width={20} height={20} />
            微信登录
          </Button>
          <Button kind="outlined" wide className={css.phone} onClick={() => login.logInByPhone()}>
            手机号登录
          </Button>
        </HuaweiLogin>
      </div>
      <LoginAgreementRow
        agreed={agreed}
        huawei={offersHuawei(state)}
        onToggle={() => login.agreement.toggle()}
        onOpen={(link) => openAgreement(link, signal)}
      />
      {state.busy && <LoadingLayer />}
    </main>
  )
}
