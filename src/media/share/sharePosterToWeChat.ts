import { weChatService } from '~/core/sdk/WeChatService'
import { showToast } from '~/ui/feedback/toast'
import { writePosterFile } from './savePoster'
import { type SharedThing, shareToWeChat, type WeChatScene } from './shareToWeChat'

interface Sharing extends SharedThing {
  readonly scene: WeChatScene
  readonly title?: string
  /** Where the poster comes from. */
  readonly tag?: string
  /** What the user reads when WeChat does not open. */
  readonly failure?: string
}

/** Gives a poster to WeChat: true when it has opened. The user is told when it has not. */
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
