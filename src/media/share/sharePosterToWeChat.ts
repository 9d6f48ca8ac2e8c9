import { weChatService } from '~/core/sdk/WeChatService'
import { showToast } from '~/ui/feedback/toast'
import { writePosterFile } from './savePoster'
import { type SharedThing, shareToWeChat, type WeChatScene } from './shareToWeChat'

interface Sharing extends SharedThing {
  readonly scene: WeChatScene
  readonly title?: string
  /** Becomes part of the file's name and tells where the poster comes from. */
  readonly tag?: string
  /** What the user reads when WeChat doesn't open. */
  readonly failure?: string
}

/** Passes a poster on to WeChat. Gives whether WeChat has opened; if not, the user has been told. */
export async function sharePosterToWeChat(
  png: Blob,
  { scene, tag = 'wechat_share', failure = '拉起微信失败', ...sharing }: Sharing,
  page: AbortSignal,
): Promise<boolean> {
  const isInstalled = await weChatService.isWeChatInstalled()
  const opened =
    isInstalled && (await shareToWeChat({ ...sharing, filePath: writePosterFile(png, tag).path }, scene))
  if (!opened && !page.aborted) showToast(isInstalled ? failure : '请先安装微信')
  return opened
}
