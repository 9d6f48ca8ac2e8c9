import { useEffect, useState } from 'react'
import { currentEdition } from '~/core/editions'
import { BackgroundFilm } from '~/media/video/BackgroundFilm'
import { usePage } from '~/navigation/usePage'
import { normalizeCdnUrl } from '~/net/cdn'
import { isOhos } from '~/platform/current'
import { Button } from '~/ui/controls/Button'
import { HiddenTitle } from '~/ui/controls/HiddenTitle'
import { LoadingLayer } from '~/ui/feedback/LoadingLayer'
import { Asset } from '~/ui/pictures/Asset'
import { useWatch } from '~/ui/useWatch'
import { openAgreement } from '../agreements'
import { noloPicture } from '../nolo/noloPicture'
import { LoginAgreementRow } from './LoginAgreementRow'
import { LoginLandingNotifier } from './LoginLandingNotifier'
import css from './NoloLoginLandingPage.module.css'

const FILM = 'config/app/login_pager_video_fy.mp4'
const COVER = 'config/app/login_pager_cover_fy.webp'

/** The first page of the `nolo` edition for users who aren't logged in: the ways to log in, over a film of people. */
export default function NoloLoginLandingPage() {
  const { signal } = usePage()
  const [login] = useState(() => new LoginLandingNotifier(signal))
  const { busy } = useWatch(login)
  const agreed = useWatch(login.agreement)
  useEffect(() => {
    // The `nolo` edition doesn't offer the login with the phone's Huawei account.
    if (!isOhos()) void login.prepare()
  }, [login])
  return (
    <main className={css.page}>
      <HiddenTitle name="登录" />
      <div className={css.film} aria-hidden="true">
        <BackgroundFilm
          url={FILM}
          cover={<Asset name={normalizeCdnUrl(COVER)} width="100%" height="100%" fit="cover" />}
        />
      </div>
      <Asset
        name={noloPicture('icon_login_app_title.webp')}
        className={css.title}
        fallback={<p className={css.name}>{currentEdition().name}</p>}
      />
      <div className={css.buttons}>
        <Button wide className={css.button} onClick={() => login.logInByWeChat()}>
          <Asset name={noloPicture('icon_login_wx.png')} width={22} height={22} />
          微信登录
        </Button>
        <Button
          kind="outlined"
          wide
          className={`${css.button} ${css.phone}`}
          onClick={() => login.logInByPhone()}
        >
          手机登录
        </Button>
      </div>
      <LoginAgreementRow
        agreed={agreed}
        folder={noloPicture('')}
        onToggle={() => login.agreement.toggle()}
        onOpen={(link) => openAgreement(link, signal)}
      />
      {busy && <LoadingLayer />}
    </main>
  )
}
