import { KeptList } from '~/core/KeptList'
import { moments } from '~/core/moments'
import { int, maybe, record, text } from '~/core/record'
import { type WeChatResponse, weChatService } from '~/core/sdk/WeChatService'
import { serviceNow } from '~/core/serviceClock'
import { userIdProvider } from '~/core/session'
import { unawaited } from '~/core/signals'
import { TransportError } from '~/net/TransportError'
import { log } from '~/platform/log'
import { ShareApi, type ShareLogRequest } from './shareApi'

/** Where the picture goes in WeChat: to a chat that the user chooses there, or into their moments. */
export type WeChatScene = 'chat' | 'moments'

const scenes = {
  chat: { code: 0, shareType: 'WeChat' },
  moments: { code: 1, shareType: 'FriendCircle' },
} as const

/** Names what was shared, for the report to the service. */
export interface SharedThing {
  readonly shareKeyType: string | null
  readonly shareKeyId: string | null
}

interface Picture extends SharedThing {
  readonly filePath: string
  readonly title?: string
}

const SHARE_RESPONSE = 2
const ANSWER_MS = 300_000

/**
 * The last share of each user until WeChat has answered it, since phones end the app while WeChat is in front. WeChat
 * doesn't say which share it answers, so only one can wait.
 */
const waiting = new KeptList('wechat_shares', '微信分享保存失败')
const entryId = () => String(userIdProvider.state)
const WaitingShare = record('WaitingShare', {
  sharedAt: int(),
  shareType: text(),
  shareKeyType: maybe(text()),
  shareKeyId: maybe(text()),
})

/** Passes a picture on to WeChat. Gives whether WeChat has opened; the share itself is reported later. */
export async function shareToWeChat(
  { filePath, title = '', ...thing }: Picture,
  scene: WeChatScene,
): Promise<boolean> {
  const { code, shareType } = scenes[scene]
  const id = entryId()
  // Kept before the call, since WeChat may answer before the call has returned.
  await waiting.add({ id, sharedAt: serviceNow(), shareType, ...thing })
  const opened = await weChatService.shareImageFile(filePath, code, title)
  if (!opened) await waiting.remove(id)
  return opened
}

/** Reports the user's shares to the service, each once they have sent it in WeChat. */
export function reportShares(session: AbortSignal): void {
  const hear = ({ type, errCode }: WeChatResponse) => {
    if (type === SHARE_RESPONSE) unawaited(reportLast(errCode, session), failed)
  }
  weChatService.onResponse(hear, { signal: session })
}

const failed = (error: unknown) => log.error('微信分享上报失败: ', error)

async function reportLast(errCode: number, session: AbortSignal): Promise<void> {
  const entry = waiting.entries.find(({ id }) => id === entryId())
  if (!entry) return
  void waiting.remove(entryId())
  const { sharedAt, ...share } = WaitingShare.read(entry)
  const { shareType, shareKeyType, shareKeyId } = share
  log(
    `微信分享回调 shareType=${shareType} shareKeyType=${shareKeyType} shareKeyId=${shareKeyId} errCode=${errCode}`,
  )
  if (errCode === 0 && serviceNow() - sharedAt < ANSWER_MS)
    await tellService({ ...share, shareUrl: null }, session)
}

/** Reports a share, again once there is a network: a phone often has none yet when its user comes back from WeChat. */
async function tellService(share: ShareLogRequest, session: AbortSignal): Promise<void> {
  try {
    await ShareApi.shareLog(share, { signal: session })
  } catch (error) {
    if (error instanceof TransportError)
      moments.networkBack.add(() => tellService(share, session), { once: true, signal: session })
    throw error
  }
}
