import { perEdition } from '~/core/editions'
import { isWebAddress } from '~/core/isWebAddress'
import { isJsonMap, parseBool, parseDecimal, parseInt } from '~/core/json'
import type { SharePublishDraft } from '~/feed/public'
import { goMainTab } from '~/navigation/goMainTab'
import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import { type TouchEffects, withText } from '~/navigation/touchActions'
import { codeOf } from '~/ui/dialogs/codeOf'
import { showToast } from '~/ui/feedback/toast'

const textIn = (extra: unknown, name: string): string =>
  isJsonMap(extra) && typeof extra[name] === 'string' ? extra[name] : ''

export const pages = {
  imagePreview: page('/image-preview', {
    load: () => import('./preview/ImagePreviewRoute'),
    read({ extra }) {
      const given = isJsonMap(extra) ? extra : {}
      const images = Array.isArray(given.images) ? given.images : []
      return {
        images: images.filter((url) => typeof url === 'string'),
        initialIndex: parseInt(given.initialIndex),
        reportUserId: parseInt(given.reportUserId),
      }
    },
  }),
  videoPreview: page('/video-preview', {
    load: () => import('./video/VideoPreviewPage'),
    read: ({ extra }) => ({ videoUrl: textIn(extra, 'videoUrl'), coverUrl: textIn(extra, 'coverUrl') }),
  }),
  webview: page('/webview', {
    load: () => import('./web/WebViewPage'),
    read: ({ query }) => ({ url: query('url') ?? '', title: query('title') ?? '' }),
    feature: '内嵌 H5',
  }),
  listenPager: page('/listen-pager', {
    load: () => import('./story/ListenPagerPage'),
    feature: '听故事',
  }),
  storyPlayer: page('/story-player/:audioId', {
    load: () => import('./story/StoryPlayerPage'),
    read: ({ id, query }) => ({
      audioId: parseDecimal(id) ?? 0,
      continuePlay: parseBool(query('continuePlay')),
    }),
    feature: '音频播放',
  }),
  storyHistory: page('/story-history', { load: () => import('./story/StoryHistoryPage') }),
}

/** Opens a web page inside the app; true when the user has paid there. */
export async function openWebView(url: string, { title = '' } = {}): Promise<unknown> {
  const address = url.trim()
  if (!isWebAddress(address)) return undefined
  return push(`/webview?url=${encodeURIComponent(address)}&title=${encodeURIComponent(title)}`)
}

/** The customer service, at an address that the service has named; the editions call it by two names. */
export const openContactServicePage = (customerUrl: string) =>
  customerUrl ? openWebView(customerUrl, { title: '联系客服' }) : showToast('客服信息获取失败~！')
export const openOnlineServicePage = (customerUrl: string) =>
  customerUrl ? openWebView(customerUrl, { title: '在线客服' }) : showToast('客服链接未配置')

interface WebSheetOptions {
  /** Stands above the page, beside a close button. Without it the page has the whole sheet. */
  title?: string
  /** In pixels; without it the page's address may tell how wide and high the page was drawn ("w" and "h"). */
  height?: number
  /** The sheet closes when it aborts. */
  signal?: AbortSignal
}

/** Shows a web page in a sheet over the page or dialog in sight. */
export async function openWebViewSheet(url: string, options: WebSheetOptions = {}): Promise<void> {
  const code = await codeOf(import('./web/WebViewSheet'))
  await code?.showWebViewSheet(url, options)
}

/** A page of the service over the one in sight; its address says when it wants a page of its own, or is a game. */
export async function openH5GamePanel(url: string, options: Omit<WebSheetOptions, 'height'> = {}) {
  if (!isWebAddress(url)) return
  if (url.includes('full=T')) await openWebView(url)
  else await openWebViewSheet(url, { ...options, height: url.includes('game=T') ? 527 : undefined })
}

/** What a share sheet closes with when something was shared. */
export interface ShareSheetResult {
  readonly shared: boolean
  /** The poster has become the beginning of a post. */
  readonly publishDraft?: SharePublishDraft
}

/** Shares something as a poster that the service draws for it. The sheet closes when the signal aborts. */
export async function showCommonShareSheet(
  relateId: string,
  shareKeyType: string,
  signal?: AbortSignal,
): Promise<ShareSheetResult | undefined> {
  const code = await codeOf(import('./share/sheets/CommonShareSheet'))
  return code?.showCommonShareSheet(relateId, shareKeyType, signal)
}

/** Shares an invitation poster; `applyModule` is "Invite" for friends. */
export async function showInviteShareSheet(
  applyModule: string,
  shareKeyId: string | null,
  signal?: AbortSignal,
): Promise<ShareSheetResult | undefined> {
  const code = await codeOf(import('./share/sheets/InviteShareSheet'))
  return code?.showInviteShareSheet(applyModule, shareKeyId, signal)
}

/** The pictures of another user, named by `reportUserId`, can be reported. */
export const openImagePreview = (images: readonly string[], { initialIndex = 0, reportUserId = 0 } = {}) =>
  push('/image-preview', { images, initialIndex, reportUserId })

/** A film on the whole screen, with its sound. */
export const openVideoPreview = (videoUrl: string, coverUrl: string) =>
  push('/video-preview', { videoUrl, coverUrl })

export const openListenPager = () => push('/listen-pager')

/** Plays a story on its page, from where the user stopped or from the start. Ends when the page has been closed. */
export const openStoryPlayer = (audioId: number, continuePlay: boolean) =>
  push(`/story-player/${audioId}?continuePlay=${continuePlay}`)

const webPage = withText((url, title) => openWebView(url, { title }))
/** Not every edition has a tab for them. */
const storiesOfEdition = perEdition<() => unknown>({
  common: () => goMainTab('find'),
  nolo: openListenPager,
})
const stories = () => storiesOfEdition()()

export const touchActions: TouchEffects = {
  Url: webPage,
  OpenUrlView: webPage,
  OpenUrlPage: webPage,
  H5: webPage,
  WebView: webPage,
  Find: stories,
  Video: stories,
  AudioMy: stories,
  AudioPage: openListenPager,
}
