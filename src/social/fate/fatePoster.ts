import { capturePosterPng, type Poster } from '~/media/share/poster/Poster'
import { savePosterToGallery } from '~/media/share/savePoster'
import { sharePosterToWeChat } from '~/media/share/sharePosterToWeChat'
import type { WeChatScene } from '~/media/share/shareToWeChat'

// What the user can do with the poster that invites to the fate calculation.

export async function saveFatePoster(poster: Poster, page: AbortSignal): Promise<void> {
  const png = await capturePosterPng(poster)
  if (png && !page.aborted) await savePosterToGallery(png, 'fate', page)
}

/** Shares the poster through WeChat. Gives true when WeChat has opened; the page closes then. */
export async function shareFatePoster(
  poster: Poster,
  scene: WeChatScene,
  page: AbortSignal,
): Promise<boolean> {
  const png = await capturePosterPng(poster)
  if (!png || page.aborted) return false
  const thing = { shareKeyType: 'Marriage', shareKeyId: null }
  return sharePosterToWeChat(png, { ...thing, scene, tag: 'fate_share', failure: '分享失败' }, page)
}
