import { perEdition } from '~/core/editions'
import { isWebAddress } from '~/core/isWebAddress'
import { isJsonMap, parseBool, parseDecimal, parseInt } from '~/core/json'
import type { SharePublishDraft } from '~/feed/public'
import { goMainTab } from '~/navigation/goMainTab'
import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import { type TouchEffects, withText } from '~/navigation/touchActions'
import { customerServiceUrl } from '~/net/services/customerServiceUrl'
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

/** Opens a web page inside the app. Resolves with true if the user has paid there. */
export async function openWebView(url: string, { title = '' } = {}): Promise<unknown> {
  const address = url.trim()
  if (!isWebAddress(address)) return undefined
  return push(`/webview?url=${encodeURIComponent(address)}&title=${encodeURIComponent(title)}`)
}

/** Opens the customer service at an address from the service. The next function differs only in its texts. */
export const openContactServicePage = (customerUrl: string) =>
  openCustomerService(customerUrl, '联系客服', '客服信息获取失败~！')
export const openOnlineServicePage = (customerUrl = '') =>
  openCustomerService(customerUrl, '在线客服', '客服链接未配置')

function openCustomerService(given: string, title: string, missing: string): unknown {
  const url = given || customerServiceUrl()
  return url ? openWebView(url, { title }) : showToast(missing)
}

interface WebSheetOptions {
  /** The title above the page, beside a close button. Without a title the page fills the whole sheet. */
  title?: string
  /** The sheet's height in px. Without it, "w" and "h" in the page's address may tell the sheet's shape. */
  height?: number
  /** Closes the sheet when it aborts. */
  signal?: AbortSignal
}

/** Shows a web page in a sheet over the page or dialog in sight. */
export async function openWebViewSheet(url: string, options: WebSheetOptions = {}): Promise<void> {
  const code = await codeOf(import('./web/WebViewSheet'))
  await code?.showWebViewSheet(url, options)
}

/** Opens a web page in a sheet; with "full=T" in its address, on the whole screen. "game=T" marks a game. */
export async function openH5GamePanel(url: string, options: Omit<WebSheetOptions, 'height'> = {}) {
  if (!isWebAddress(url)) return
  if (url.includes('full=T')) await openWebView(url)
  else await openWebViewSheet(url, { ...options, height: url.includes('game=T') ? 527 : undefined })
}

/** The result of a share sheet. */
export interface ShareSheetResult {
  readonly shared: boolean
  /** A draft with the poster, when the user wants to share it as a post. */
  readonly publishDraft?: SharePublishDraft
}

/** Shares something as a poster that the service provides. The sheet closes when the signal aborts. */
export async function showCommonShareSheet(
  relateId: string,
  shareKeyType: string,
  signal?: AbortSignal,
): Promise<ShareSheetResult | undefined> {
  const code = await codeOf(import('./share/sheets/CommonShareSheet'))
  return code?.showCommonShareSheet(relateId, shareKeyType, signal)
}

/** Shares an invitation as a poster; `applyModule` is "Invite" for inviting friends. */
export async function showInviteShareSheet(
  applyModule: string,
  shareKeyId: string | null,
  signal?: AbortSignal,
): Promise<ShareSheetResult | undefined> {
  const code = await codeOf(import('./share/sheets/InviteShareSheet'))
  return code?.showInviteShareSheet(applyModule, shareKeyId, signal)
}

/** Shows pictures on the whole screen. With `reportUserId`, the user can report these pictures of another user. */
export const openImagePreview = (images: readonly string[], { initialIndex = 0, reportUserId = 0 } = {}) =>
  push('/image-preview', { images, initialIndex, reportUserId })

/** Shows a film on the whole screen, with its sound. */
export const openVideoPreview = (videoUrl: string, coverUrl: string) =>
  push('/video-preview', { videoUrl, coverUrl })

export const openListenPager = () => push('/listen-pager')

/** Plays a story on its page, from where the user stopped or from the start. Resolves when the page has closed. */
export const openStoryPlayer = (audioId: number, continuePlay: boolean) =>
  push(`/story-player/${audioId}?continuePlay=${continuePlay}`)

const webPage = withText((url, title) => openWebView(url, { title }))
/** The stories have a main tab in the common edition only. */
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
