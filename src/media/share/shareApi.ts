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
  /** A PNG. */
  qrCodeBase64: text.strict(),
  inviteCode: text.strict(),
})
export type SharePoster = RecordOf<typeof SharePoster>

const allPosters = list.strict(SharePoster)
/** What is no poster at all is left out. */
const posters: Kind<readonly SharePoster[]> = {
  ...allPosters,
  read: (value) => allPosters.read(Array.isArray(value) ? value.filter(isJsonMap) : value),
}

const SharePosterAnswer = record('SharePosterInfo', { inviteCode: text(), posterList: posters })
export type SharePosterInfo = RecordOf<typeof SharePosterAnswer>
/** A poster without a code of its own takes the one that stands beside the list. */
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
  /** The ways to share it, in their order. */
  shareChannelConfig: list.strict(text.strict()),
  /** The code that is copied; whoever opens the app with this code in the clipboard is led to the same thing. */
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

interface ShareLogRequest {
  readonly shareType: 'WeChat' | 'FriendCircle'
  readonly shareKeyType: string | null
  readonly shareKeyId: string | null
  readonly shareUrl: null
}

export const ShareApi = {
  getSharePoster: post('user/share/sharePoster', SharePosterInfo, { untoasted: true }).takes<{
    applyModule: string
    shareKeyId: string | null
  }>(),
  /** Null when there is nothing to share. */
  getCommonSharePoster: post('user/share/shareSVGPoster', maybe(SharePosterCommonInfo), {
    untoasted: true,
  }).takes<{
    shareKeyType: string | null
    relateId: string
  }>(),
  /** Something has been shared in WeChat. */
  shareLog: post('user/share/shareLog', ShareResult, { quiet: true }).takes<ShareLogRequest>(),
  /** Where a share password leads; -1 and 501 when nobody knows it. */
  checkShareCode: post('act/helprp/checkCode', TouchAction, { silentCodes: [-1, 501] }).takes<{
    code: string
  }>(),
  getShareQr: post('user/share/qr', ShareQrCode, { quiet: true }).takes<{ sourceType?: string }>(),
}
