import type { Poster } from '~/media/share/poster/Poster'
import { shortText } from '~/ui/helpers/text'
import { assetUrl } from '~/ui/pictures/Asset'
import { drawText, setFont } from '~/ui/pictures/canvasText'
import { loadPicture } from '~/ui/pictures/loadPicture'
import type { MarriageCalculateResult } from './fateApi'

const WIDTH = 345
const HEIGHT = 560
const picture = (name: string, signal: AbortSignal) =>
  loadPicture(new URL(assetUrl(`assets/images/marriage/${name}`), location.href).href, signal)

/** Where the other person's portrait lies on the poster; the page puts a button over it. */
export const PARTNER = { x: 262, y: 110, radius: 42 }
const USER = { x: 92, y: 110, radius: 60 }

/** Draws how well two people fit. The page shows this poster, and the other person gets it as a picture. */
export async function loadFateResultPoster(
  result: MarriageCalculateResult,
  signal: AbortSignal,
): Promise<Poster> {
  const { user, friendUser, marriageIndex, taEvaluateList, commonList } = result
  const portrait = (url: string) => (url ? loadPicture(url, signal).catch(() => null) : null)
  const [ground, title, heart, wave, own, other] = await Promise.all([
    picture('bg_fate_cal_result_detail.webp', signal),
    picture('icon_fate_calc_1.png', signal),
    picture('icon_fate_calc_love.png', signal),
    picture('icon_fate_calc_2.png', signal),
    portrait(user.headPic),
    portrait(friendUser?.headPic ?? ''),
  ])
  return {
    width: WIDTH,
    height: HEIGHT,
    paint(context) {
      context.drawImage(title, 0, 0, 206, 50)
      context.drawImage(ground, 0, 110, WIDTH, HEIGHT - 110)
      drawPortrait(context, own, USER)
      drawPortrait(context, other, PARTNER)
      context.drawImage(heart, 146, 78, 80, 60)
      const middle = WIDTH / 2
      const text = (content: string, size: number, color: string, y: number, x = middle) =>
        drawText(context, { content, size, color, weight: 600, align: 'center', width: null }, { x, y })
      text('心动', 14, '#ffffff', 108, 186)
      text(shortText(friendUser?.nickname ?? '', 12), 20, '#ffffff', 202)
      drawTags(context, taEvaluateList, { top: 226, ground: 'rgb(90 66 200 / 75%)', color: '#ffffff' })
      // The index and the picture beside it are centred as a pair.
      const index = shortText(marriageIndex, 8)
      const half = (widthOf(context, index, 50, 600) + WAVE.gap + WAVE.width) / 2
      text(index, 50, '#e0336f', 400, middle - (WAVE.gap + WAVE.width) / 2)
      context.drawImage(wave, middle + half - WAVE.width, 380, WAVE.width, 39)
      drawTags(context, commonList, { top: 440, ground: 'rgb(255 255 255 / 85%)', color: '#5a42c8' })
    },
  }
}

const WAVE = { gap: 10, width: 73 }

function widthOf(context: CanvasRenderingContext2D, text: string, size: number, weight: number): number {
  setFont(context, { size, weight })
  return context.measureText(text).width
}

function drawPortrait(
  context: CanvasRenderingContext2D,
  image: HTMLImageElement | null,
  { x, y, radius }: typeof USER,
): void {
  context.save()
  context.beginPath()
  context.arc(x, y, radius, 0, 2 * Math.PI)
  context.fillStyle = '#ffffff'
  context.fill()
  context.beginPath()
  context.arc(x, y, radius - 3, 0, 2 * Math.PI)
  context.clip()
  context.fillStyle = '#e6dcff'
  context.fill()
  if (image) {
    // The largest square in the middle of the picture.
    const side = Math.min(image.naturalWidth, image.naturalHeight)
    const [left, top] = [(image.naturalWidth - side) / 2, (image.naturalHeight - side) / 2]
    context.drawImage(image, left, top, side, side, x - radius, y - radius, 2 * radius, 2 * radius)
  }
  context.restore()
}

const TAG = { height: 34, side: 14, gap: 10, size: 14, characters: 20 }

/** Draws the words in up to two centred rows; words that don't fit are left out. */
function drawTags(
  context: CanvasRenderingContext2D,
  tags: readonly { resultDesc: string }[],
  { top, ground, color }: { top: number; ground: string; color: string },
): void {
  const pills = tags.map(({ resultDesc }) => {
    const content = shortText(resultDesc, TAG.characters)
    return { content, width: widthOf(context, content, TAG.size, 400) + 2 * TAG.side }
  })
  const rows: (typeof pills)[] = [[]]
  for (const pill of pills) {
    const row = rows.at(-1)!
    if (row.length > 0 && rowWidth([...row, pill]) > WIDTH - 32) rows.push([pill])
    else row.push(pill)
  }
  for (const [line, row] of rows.slice(0, 2).entries()) {
    let x = (WIDTH - rowWidth(row)) / 2
    const y = top + line * (TAG.height + TAG.gap)
    for (const { content, width } of row) {
      context.fillStyle = ground
      context.beginPath()
      context.roundRect(x, y, width, TAG.height, TAG.height / 2)
      context.fill()
      const words = { content, size: TAG.size, color, weight: 400, align: 'center', width: null } as const
      drawText(context, words, { x: x + width / 2, y: y + TAG.height / 2 })
      x += width + TAG.gap
    }
  }
}

const rowWidth = (row: readonly { width: number }[]) =>
  row.reduce((sum, { width }) => sum + width, 0) + Math.max(0, row.length - 1) * TAG.gap
