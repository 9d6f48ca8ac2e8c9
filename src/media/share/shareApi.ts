import { isJsonMap } from '~/core/json'
import { int, type Kind, list, maybe, object, type RecordOf, record, text } from '~/core/record'
import { TouchAction } from '~/navigation/handleTouchAction'
import { post } from '~/net/endpoint'
import { SvgaInfo } from '~/ui/motion/svga/SvgaInfo'

/** An invitation as a picture, with the user's QR code in its corner. */
export const SharePoster = record('SharePoster', {
  applyModule: text.strict(),
  paramsStyle: text.strict(),
  posterId: int.strict(),
  posterPic: text.strict(),
  posterTitle: text.strict(),
  qrCode: text.strict(),
  /** The QR code as a PNG. */
  qrCodeBase64: text.strict(),
  inviteCode: text.strict(),
})
export type SharePoster = RecordOf<typeof SharePoster>

const allPosters = list.strict(SharePoster)
/** Reads the list of posters; leaves out entries that aren't objects. */
const posters: Kind<readonly SharePoster[]> = {
  ...allPosters,
  read: (value) => allPosters.read(Array.isArray(value) ? value.filter(isJsonMap) : value),
}

const SharePosterAnswer = record('SharePosterInfo', { inviteCode: text(), posterList: posters })
export type SharePosterInfo = RecordOf<typeof SharePosterAnswer>
/** Reads the answer. Posters without an invite code of their own get the code beside the list. */
export const SharePosterInfo: typeof SharePosterAnswer = {
  ...SharePosterAnswer,
  read(json) {
    const { inviteCode, posterList } = SharePosterAnswer.read(json)
    const withCode = (poster: SharePoster) => ({ ...poster, inviteCode: poster.inviteCode || inviteCode })
    return { inviteCode, posterList: posterList.map(withCode) }
  },
}

/** The poster of an activity or the like: a picture, or an animation with the user's own texts and pictures. */
export const SharePosterCommonInfo = record('SharePosterCommonInfo', {
  posterId: int.strict(),
  posterPic: text.strict(),
  posterTitle: text.strict(),
  posterTitleColor: text.strict(),
  /** The ways to share the poster, in the order of their buttons. */
  shareChannelConfig: list.strict(text.strict()),
  /** A code to copy for others: people who open the app with it in the clipboard see the same thing. */
  shareKeyCode: text.strict(),
  svgInfo: object.strict(SvgaInfo),
})
export type SharePosterCommonInfo = RecordOf<typeof SharePosterCommonInfo>

export const ShareResult = record('ShareResult', {
  status: text.strict(),
  pic: text.strict(),
  title: text.strict(),
  content: text.strict(),
})

export const ShareQrCode = record('ShareQrCode', { qrCodeBase64: text() })

export interface ShareLogRequest {
  /** "WeChat" for a chat, "FriendCircle" for the moments. */
  readonly shareType: string
  readonly shareKeyType: string | null
  readonly shareKeyId: string | null
  readonly shareUrl: null
}

export const ShareApi = {
  getSharePoster: post('user/share/sharePoster', SharePosterInfo).takes<{
    applyModule: string
    shareKeyId: string | null
  }>(),
  /** Loads the poster for an activity or the like; null when there is nothing to share. */
  getCommonSharePoster: post('user/share/shareSVGPoster', maybe(SharePosterCommonInfo)).takes<{
    shareKeyType: string | null
    relateId: string
  }>(),
  /** Tells the service that the user has shared something through WeChat. */
  shareLog: post('user/share/shareLog', undefined, { quiet: true }).takes<ShareLogRequest>(),
  /** Finds out where a share code leads; null when it leads nowhere. */
  checkShareCode: post('act/helprp/checkCode', maybe(TouchAction), { quiet: true }).takes<{
    code: string
  }>(),
  getShareQr: post('user/share/qr', ShareQrCode, { quiet: true }).takes<{ sourceType?: string }>(),
}
