import { showToast } from '~/ui/feedback/toast'
import { useGuarded } from '~/ui/useGuarded'
import type { ShareSheetResult } from '../../public'
import { capturePosterPng, type Poster } from '../poster/Poster'
import { savePosterToGallery } from '../savePoster'
import { sharePosterToWeChat } from '../sharePosterToWeChat'
import type { SharedThing, WeChatScene } from '../shareToWeChat'

interface Sheet {
  /** Gives the poster to share; a text for the user when there is none. */
  readonly poster: () => Poster | string
  readonly thing: SharedThing
  readonly title: string
  /** Becomes part of the names of saved pictures. */
  readonly tag: string
  readonly close: (result: ShareSheetResult) => void
  readonly closed: AbortSignal
}

/** What both share sheets can do with a poster, one action at a time. */
export function usePosterActions({ poster, thing, title, tag, close, closed }: Sheet) {
  const [withPng, isBusy] = useGuarded(async (use: (png: Blob) => Promise<void>) => {
    const made = poster()
    if (typeof made === 'string') return showToast(made)
    const png = await capturePosterPng(made)
    if (png && !closed.aborted) await use(png)
  })
  const shareIn = (scene: WeChatScene) => () =>
    withPng(async (png) => {
      const opened = await sharePosterToWeChat(png, { ...thing, scene, title }, closed)
      if (!opened || closed.aborted) return
      showToast(scene === 'moments' ? '已拉起朋友圈分享' : '已拉起微信分享')
      close({ shared: true })
    })
  return {
    isBusy,
    withPng,
    toFriend: shareIn('chat'),
    toMoments: shareIn('moments'),
    save: () => withPng((png) => savePosterToGallery(png, tag, closed)),
  }
}
