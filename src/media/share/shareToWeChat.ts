import { moments } from '~/core/moments'
import { type WeChatResponse, weChatService } from '~/core/sdk/WeChatService'
import { isAbort, latest, withLimit } from '~/core/signals'
import { perUser, userScope } from '~/core/userScope'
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

/** The wait for the answer to the last share. WeChat doesn't say which share it answers, so only one can wait. */
const lastShare = perUser((session) => latest(session))

/** Passes a picture on to WeChat. Gives whether WeChat has opened; the share itself is reported later. */
export async function shareToWeChat(
  { filePath, title = '', ...thing }: Picture,
  scene: WeChatScene,
): Promise<boolean> {
  const { code, shareType } = scenes[scene]
  const notOpened = new AbortController()
  const signal = AbortSignal.any([lastShare().next(), notOpened.signal])
  // The wait begins before the call, since WeChat may answer before the call has returned.
  const answer = withLimit(ANSWER_MS, signal, nextShareResponse)
  void reportWeChatShare(answer, shareType, thing)
  const opened = await weChatService.shareImageFile(filePath, code, title)
  if (!opened) notOpened.abort()
  return opened
}

const nextShareResponse = (signal: AbortSignal) =>
  new Promise<WeChatResponse>((resolve) => {
    weChatService.onResponse((response) => response.type === SHARE_RESPONSE && resolve(response), { signal })
  })

/** Reports a share to the service once the user has sent it in WeChat. Never rejects. */
async function reportWeChatShare(
  answer: Promise<WeChatResponse>,
  shareType: 'WeChat' | 'FriendCircle',
  { shareKeyType, shareKeyId }: SharedThing,
): Promise<void> {
  try {
    const { errCode } = await answer
    log(
      `微信分享回调 shareType=${shareType} shareKeyType=${shareKeyType} shareKeyId=${shareKeyId} errCode=${errCode}`,
    )
    if (errCode === 0)
      await tellService({ shareType, shareKeyType, shareKeyId, shareUrl: null }, userScope.signal)
  } catch (error) {
    if (!isAbort(error)) log.error('微信分享上报失败: ', error)
  }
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
