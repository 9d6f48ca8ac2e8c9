import { decodeBase64Png } from '~/ui/helpers/decodeBase64Png'
import { drawText } from '~/ui/pictures/canvasText'
import { loadPicture } from '~/ui/pictures/loadPicture'
import type { SharePoster } from '../shareApi'
import type { Poster } from './Poster'

const WIDTH = 320
const EDGE = 10
const PADDING = 5
const QR_SIZE = 73
const CODE_SIZE = 11
const CODE_HEIGHT = 18

const isInvite = ({ applyModule }: SharePoster): boolean =>
  ['', 'invite'].includes(applyModule.trim().toLowerCase())

/** Gives the poster's width divided by its height. */
export const shapeOf = (poster: SharePoster): number => (isInvite(poster) ? 260 / 375 : 75 / 116)

/** Loads a poster of the service. Invitations get the user's invite code and QR code in the corner. */
export async function loadInvitePoster(poster: SharePoster, signal: AbortSignal): Promise<Poster> {
  const [picture, qr] = await Promise.all([
    poster.posterPic.trim() === '' ? null : loadPicture(poster.posterPic, signal),
    isInvite(poster) ? loadQr(poster.qrCodeBase64, signal) : null,
  ])
  const height = WIDTH / shapeOf(poster)
  return {
    width: WIDTH,
    height,
    paint(context) {
      context.fillStyle = '#eeeeee'
      context.fillRect(0, 0, WIDTH, height)
      if (picture) context.drawImage(picture, 0, 0, WIDTH, height)
      if (isInvite(poster)) paintCode(context, { code: poster.inviteCode.trim(), qr, bottom: height - EDGE })
    },
  }
}

/** Loads the QR code; null when it can't be read, and its place then stays empty. */
function loadQr(base64: string, signal: AbortSignal): Promise<HTMLImageElement | null> {
  const png = decodeBase64Png(base64)
  if (!png) return Promise.resolve(null)
  return loadPicture(new Blob([png], { type: 'image/png' }), signal).catch(() => {
    signal.throwIfAborted()
    return null
  })
}

interface Corner {
  readonly code: string
  readonly qr: HTMLImageElement | null
  readonly bottom: number
}

function paintCode(context: CanvasRenderingContext2D, { code, qr, bottom }: Corner): void {
  const boxWidth = QR_SIZE + 2 * PADDING
  const boxHeight = boxWidth + (code ? CODE_HEIGHT : 0)
  const left = WIDTH - EDGE - boxWidth
  context.fillStyle = '#ffffff'
  context.beginPath()
  context.roundRect(left, bottom - boxHeight, boxWidth, boxHeight, 6)
  context.fill()
  if (code) {
    const words = { content: `邀请码${code}`, size: CODE_SIZE, color: '#333333', weight: 400, width: null }
    const middle = { x: left + boxWidth / 2, y: bottom - boxHeight + PADDING + CODE_HEIGHT / 2 - 1 }
    drawText(context, { ...words, align: 'center' }, middle)
  }
  const [x, y] = [left + PADDING, bottom - PADDING - QR_SIZE]
  if (qr) context.drawImage(qr, x, y, QR_SIZE, QR_SIZE)
  else {
    context.fillStyle = '#eeeeee'
    context.fillRect(x, y, QR_SIZE, QR_SIZE)
  }
}
