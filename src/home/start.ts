import type { Login } from '~/account/session/loginWork'
import { moments } from '~/core/moments'
import { onTalk } from '~/im/events/onTalk'
import { popupQueue } from '~/navigation/PopupQueue'
import { applyHomeInfo } from './info/applyHomeInfo'
import { HomeInfo } from './info/HomeInfo'
import { homeInfoProvider } from './info/HomeInfoNotifier'
import { lastFeatures } from './info/lastFeatures'
import { markStruckUp, renewHomeLists } from './lists/homeLists'
import { reportLocationAtStart } from './location/reportLocationAtStart'
import { sendKeptGreetings } from './strikeUp/sendStrikeUpGreeting'
import { writtenTo } from './strikeUp/writtenTo'

/** Begins what the home page's feature does from the login on, whichever tab is shown. */
export function start({ signal }: Login): void {
  const info = homeInfoProvider()
  info.subscribe(({ data }, before) => {
    if (!data) return
    applyHomeInfo(data, before.data)
    const { featuresList, defaultTab } = data
    lastFeatures.keep(HomeInfo.make({ featuresList, defaultTab }))
  })
  // A user who has just been verified must no longer be invited to do so.
  popupQueue().verified.subscribe(() => void info.reloadChanged())
  moments.messagingConnected.add(sendKeptGreetings, { signal })
  moments.userBackLater.add(renewHomeLists, { signal })
  // People who write to each other need no greeting.
  const written = (userId: number) => {
    writtenTo().add(userId)
    markStruckUp(userId)
  }
  onTalk(written, { signal })
  void info.refresh()
  void reportLocationAtStart(signal)
}
