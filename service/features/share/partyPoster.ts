import { type SvgaInfo, SvgaParam } from '~/ui/motion/svga/SvgaInfo'
import { svga } from '../../../art/animations/svga.mjs'
import { mascot } from '../../../art/mascot.mjs'
import { glow, lamp, nightSea } from './nightSea'

const [WIDTH, HEIGHT, FRAMES] = [750, 1160, 44]
const DRAWN_HEIGHT = (260 * HEIGHT) / WIDTH

const picture = (width: number, height: number, box: string, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${box}">${body}</svg>`

/** Rises from 0 to 1 while `part` goes from `from` to `to`, fast at first. */
const rise = (part: number, from: number, to: number) =>
  1 - (1 - Math.min(1, Math.max(0, (part - from) / (to - from)))) ** 3

const lamps = [
  { x: 130, y: 430, scale: 0.85, from: 0 },
  { x: 612, y: 372, scale: 1, from: 0.08 },
  { x: 214, y: 330, scale: 0.55, from: 0.16 },
  { x: 500, y: 318, scale: 0.5, from: 0.2 },
  { x: 370, y: 660, scale: 0.75, from: 0.04 },
  { x: 640, y: 560, scale: 0.6, from: 0.24 },
  { x: 90, y: 610, scale: 0.6, from: 0.3 },
]

const still = (x: number, y: number) => () => ({ x, y })
const slot = (key: string, x: number, y: number, from: number, size = 2) => ({
  key,
  width: size,
  height: size,
  at: (_: number, part: number) => ({ x, y, opacity: rise(part, from, from + 0.2) }),
})

/** The animation of the poster: lamps rise over the island, then a card shows who has lit a lamp. */
export const partyMovie = () =>
  svga({
    width: WIDTH,
    height: HEIGHT,
    frames: FRAMES,
    pictures: {
      sea: picture(WIDTH, HEIGHT, `0 0 260 ${DRAWN_HEIGHT}`, nightSea(DRAWN_HEIGHT)),
      lamp: picture(160, 160, '-24 -24 48 48', `<defs>${glow}</defs>${lamp(0, 0, 1)}`),
      mascot: picture(160, 160, '0 0 100 100', mascot('wink')),
      card: picture(690, 212, '0 0 690 212', '<rect width="690" height="212" rx="28" fill="#fff"/>'),
    },
    sprites: [
      { key: 'sea', width: WIDTH, height: HEIGHT, at: still(WIDTH / 2, HEIGHT / 2) },
      {
        key: 'mascot',
        width: 160,
        height: 160,
        at: (_, part) => {
          const scale = 0.7 * rise(part, 0.25, 0.5)
          return { x: 460, y: 470 - 56 * scale, scale, turn: 14 * (1 - rise(part, 0.3, 0.8)) }
        },
      },
      ...lamps.map(({ x, y, scale, from }) => ({
        key: 'lamp',
        width: 160,
        height: 160,
        at: (_: number, part: number) => {
          const way = rise(part, from, from + 0.65)
          return {
            x: x + 26 * Math.sin(9 * part + x) * (1 - way),
            y: 900 + (y - 900) * way,
            scale,
            opacity: Math.min(1, 3 * way),
          }
        },
      })),
      slot('title', 375, 196, 0.1),
      slot('subtitle', 375, 272, 0.2),
      {
        key: 'card',
        width: 690,
        height: 212,
        at: (_, part) => ({ x: 375, y: 1284 - 260 * rise(part, 0.4, 0.7) }),
      },
      { ...slot('head', 126, 1024, 0.6, 128), clip: 'M0 64A64 64 0 1 1 128 64A64 64 0 1 1 0 64Z' },
      slot('name', 376, 1000, 0.6),
      slot('wish', 376, 1050, 0.66),
      slot('qr', 626, 1024, 0.6, 172),
    ],
  })

interface Guest {
  readonly nickname: string
  readonly headPic: string
  readonly lamps: number
  readonly qr: string
}

const text = (key: string, content: string, textSize: number, more: Partial<SvgaParam> = {}) =>
  SvgaParam.make({
    key,
    content,
    textSize,
    type: 'Text',
    textColor: '#FFFFFF',
    textAlignment: 'align_center',
    ...more,
  })

/** The poster of a guest: the animation's file, with the guest's words and pictures. */
export function partyPoster(svgUrl: string, { nickname, headPic, lamps: lit, qr }: Guest): SvgaInfo {
  const onCard = { textAlignment: 'align_left', textTypeface: 'mi_sans_medium' }
  return {
    svgUrl,
    fileUrl: '',
    styleList: [
      text('title', '小岛灯会', 88, { textTypeface: 'mi_sans_medium' }),
      text('subtitle', '每天点亮一盏灯，照亮一次相遇', 34),
      text('name', nickname, 34, { ...onCard, textColor: '#333333', textLength: 10 }),
      text('wish', lit > 0 ? `点亮了第${lit}盏灯，来陪我` : '等你来点第一盏灯', 26, {
        ...onCard,
        textTypeface: '',
        textColor: '#666666',
        textLength: 13,
      }),
      SvgaParam.make({ key: 'head', type: 'Img', content: headPic }),
      SvgaParam.make({ key: 'qr', type: 'Img_Base64', content: qr }),
    ],
  }
}
