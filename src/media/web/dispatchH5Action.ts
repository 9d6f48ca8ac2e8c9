import { openRealNameAuth, openRealPeopleAuth } from '~/account/public'
import { type JsonMap, parseIntOrNull } from '~/core/json'
import { unawaited } from '~/core/signals'
import { openWebView } from '~/media/public'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { log } from '~/platform/log'
import { openPersonalHome } from '~/profile/public'
import { openRecharge } from '~/wallet/public'
import type { H5Action } from './H5Action'
import type { H5ActionHandlers } from './H5ActionHandlers'
import { openUrlExternally } from './openExternally'

type Effect = (param: JsonMap, on: H5ActionHandlers) => unknown

const recharge: Effect = (_, on) => (on.onJumpToRecharge ?? openRecharge)()
const close: Effect = (_, on) => on.onClose()
const nothing: Effect = () => {}

const effects = new Map<string, Effect>(
  Object.entries<Effect>({
    close,
    closeWebView(param, on) {
      if (textIn(param, 'type') === 'recharge') on.onRechargeSuccess?.()
      on.onClose()
    },
    reloadWebView: (_, on) => on.onReload?.(),
    jumpToRecharge: recharge,
    jumpToQuickRecharge: recharge,
    jumpToActivity: (param) => withUrl(textIn(param, 'url'), openWebView),
    openUrlByBrowser: (param) => withUrl(textIn(param, 'url'), openUrlExternally),
    commonShare: (param, on) => on.onCommonShare?.(textIn(param, 'shareKeyType'), textIn(param, 'relateId')),
    inviteFriend: (param, on) =>
      on.onInviteFriend?.(textIn(param, 'applyType', 'Invite'), textIn(param, 'shareKeyId', null)),
    openUserHomepage({ userId }) {
      const id = parseIntOrNull(userId)
      return id !== null && openPersonalHome(id)
    },
    openKefuAlert: (_, on) => on.onOpenCustomerService?.(),
    gotoRealHead: () => openRealPeopleAuth(),
    gotoRealName: () => openRealNameAuth(),
    showAutoLoadReward: (param, on) => on.onShowAutoLoadReward?.(textIn(param, 'sceneType')),
    openTouch: (param) => handleTouchAction(textIn(param, 'touchType'), textIn(param, 'touchValue')),
    downloadApk: ({ url, resUrl }, on) =>
      withUrl(String(url ?? resUrl ?? ''), on.onDownloadApk ?? openUrlExternally),

    // Actions for rooms, families and games, which this app doesn't have.
    jumpToRoom: nothing,
    jumpToFamily: nothing,
    jumpToBag: nothing,
    roomBanner: nothing,
    openShareLayer: nothing,
    openShareWithParam: nothing,
    inviteUser: nothing,
    sendInviteMessage: nothing,
    gotoInvite: nothing,
    openLoginLayer: nothing,
    doLotteryDraw: nothing,
    openRedEnvelopeRainGameSetting: nothing,
    startRedEnvelopeRainGame: nothing,
    mustRefreshGift: nothing,
    closeTurntable: nothing,
  }),
)

/** Does what a web page of the service asks for, unless the page or sheet that shows the web page has closed. */
export function dispatchH5Action(
  { action, param }: H5Action,
  on: H5ActionHandlers,
  owner: AbortSignal,
): void {
  if (action === null || owner.aborted) return
  const effect = effects.get(action)
  log(`${effect ? '处理' : '未处理的'} H5 Action: ${action}  param: ${JSON.stringify(param)}`)
  unawaited((async () => effect?.(param ?? {}, on))(), (error) =>
    log.error(`H5 Action ${action} failed`, error),
  )
}

function textIn(param: JsonMap, name: string): string
function textIn<T>(param: JsonMap, name: string, missing: T): string | T
function textIn(param: JsonMap, name: string, missing: unknown = ''): unknown {
  const value = param[name] ?? missing
  if (value !== missing && typeof value !== 'string') throw new TypeError(`"${name}" is not a text`)
  return value
}

const withUrl = (url: string, open: (url: string) => unknown) => url !== '' && open(url)
