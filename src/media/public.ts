import { isWebAddress } from '~/core/isWebAddress'
import { isJsonMap, parseBool, parseDecimal, parseInt } from '~/core/json'
import { goMainTab } from '~/navigation/goMainTab'
import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import { type TouchEffects, withText } from '~/navigation/touchActions'
import { unbuilt } from '~/navigation/unbuilt'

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
    load: unbuilt('内嵌 H5'),
    read: ({ query }) => ({ url: query('url') ?? '', title: query('title') ?? '' }),
    feature: '内嵌 H5',
  }),
  listenPager: page('/listen-pager', { load: unbuilt('听故事'), feature: '听故事' }),
  storyPlayer: page('/story-player/:audioId', {
    load: unbuilt('音频播放'),
    read: ({ id, query }) => ({
      audioId: parseDecimal(id) ?? 0,
      continuePlay: parseBool(query('continuePlay')),
    }),
    feature: '音频播放',
  }),
  storyHistory: page('/story-history', { load: unbuilt('收听历史') }),
}

/** Opens a web page inside the app; true when the user has paid there. */
export async function openWebView(url: string, { title = '' } = {}): Promise<unknown> {
  const address = url.trim()
  if (!isWebAddress(address)) return undefined
  return push(`/webview?url=${encodeURIComponent(address)}&title=${encodeURIComponent(title)}`)
}

/** The pictures of another user, named by `reportUserId`, can be reported. */
export const openImagePreview = (images: readonly string[], { initialIndex = 0, reportUserId = 0 } = {}) =>
  push('/image-preview', { images, initialIndex, reportUserId })

/** A film on the whole screen, with its sound. */
export const openVideoPreview = (videoUrl: string, coverUrl: string) =>
  push('/video-preview', { videoUrl, coverUrl })

export const openListenPager = () => push('/listen-pager')

const webPage = withText((url, title) => openWebView(url, { title }))
const stories = () => goMainTab('find')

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
