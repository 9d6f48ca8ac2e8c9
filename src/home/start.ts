import type { Login } from '~/account/session/loginWork'
import { isForeground } from '~/core/appState'
import { moments } from '~/core/moments'
import { serviceNow } from '~/core/serviceClock'
import { popupQueue } from '~/navigation/PopupQueue'
import { applyHomeInfo } from './info/applyHomeInfo'
import { HomeInfo } from './info/HomeInfo'
import { homeInfoProvider } from './info/HomeInfoNotifier'
import { lastFeatures } from './info/lastFeatures'
import { reloadHomeLists } from './lists/homeLists'
import { reportLocationAtStart } from './location/reportLocationAtStart'
import { sendKeptGreetings } from './strikeUp/sendStrikeUpGreeting'

/** After so long in the background other people are online. Sooner, the user goes on where they were in the list. */
const AWAY_MS = 30 * 60_000

/** Begins what the home page's feature does from the login on, whichever tab is shown. */
export function start({ signal }: Login): void {
  const info = homeInfoProvider()
  info.subscribe(({ data }, before) => {
    if (!data) return
    applyHomeInfo(data, before.data)
    lastFeatures.keep(HomeInfo.make({ featuresList: data.featuresList }))
  })
  // A user who has just been verified must no longer be invited to do so.
  popupQueue().verified.subscribe(() => void info.reloadChanged())
  moments.messagingConnected.add(sendKeptGreetings, { signal })
  // `performance.now()` may stand still while the phone sleeps.
  let leftAt = serviceNow()
  const follow = (isInFront: boolean) => {
    if (!isInFront) leftAt = serviceNow()
    else if (serviceNow() - leftAt >= AWAY_MS) reloadHomeLists()
  }
  isForeground.subscribe(follow, { signal })
  void info.refresh()
  void reportLocationAtStart(signal)
}
