import type { Poster } from '~/media/share/poster/Poster'
import { ShareApi } from '~/media/share/shareApi'
import { decodeBase64Png } from '~/ui/helpers/decodeBase64Png'
import { assetUrl } from '~/ui/pictures/Asset'
import { drawText } from '~/ui/pictures/canvasText'
import { loadPicture } from '~/ui/pictures/loadPicture'

const WIDTH = 290
const HEIGHT = 450
const QR = 80
const EDGE = 20

/** Draws the poster that invites others to the fate calculation. The QR code is left out if the service gives none. */
export async function loadFateSharePoster(signal: AbortSignal): Promise<Poster> {
  const address = new URL(assetUrl('assets/images/marriage/bg_fate_share.webp'), location.href).href
  const [ground, qr] = await Promise.all([loadPicture(address, signal), loadFatePosterQr(signal)])
  return {
    width: WIDTH,
    height: HEIGHT,
    paint(context) {
      context.drawImage(ground, 0, 0, WIDTH, HEIGHT)
      const line = { color: '#ffffff', align: 'center', width: null } as const
      drawText(context, { ...line, content: '姻缘测算', size: 30, weight: 700 }, { x: WIDTH / 2, y: 46 })
      drawText(
        context,
        { ...line, content: '测测谁和你最合拍', size: 14, weight: 400 },
        { x: WIDTH / 2, y: 78 },
      )
      if (!qr) return
      const [x, y] = [WIDTH - EDGE - QR, HEIGHT - EDGE - QR]
      context.fillStyle = '#ffffff'
      context.fillRect(x, y, QR, QR)
      context.drawImage(qr, x, y, QR, QR)
      const invitation = '长按扫码\n看看你的缘分'
      drawText(context, { ...line, content: invitation, size: 15, weight: 600 }, { x: x / 2, y: y + QR / 2 })
    },
  }
}

async function loadFatePosterQr(signal: AbortSignal): Promise<HTMLImageElement | null> {
  try {
    const { qrCodeBase64 } = await ShareApi.getShareQr({ sourceType: 'Marriage' }, { signal })
    const png = decodeBase64Png(qrCodeBase64)
    return png && (await loadPicture(new Blob([png], { type: 'image/png' }), signal))
  } catch {
    signal.throwIfAborted()
    return null
  }
}

/** Gives the upper part of the poster, without the QR code: in a post the code would lead people out of the app. */
export const cropFatePoster = (poster: Poster): Poster => ({
  ...poster,
  height: Math.round((poster.height * 7) / 9),
})
