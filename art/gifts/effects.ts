import sharp from 'sharp'
import { image, many, oval, path, pen } from '../people/svg'
import { type GiftPicture, giftShapes } from './drawGift'
import {
  between,
  bursting,
  center,
  easeIn,
  easeOut,
  fade,
  falling,
  HEIGHT,
  type Place,
  put,
  rising,
  type Scene,
  spring,
  WIDTH,
} from './motion'
import { halo, heartAt, round, star } from './parts'

const FRAME_MS = 70

interface Effect {
  readonly seconds: number
  /** The parts of the effect, from the back to the front. */
  readonly scenes: readonly Scene[]
}

const hearts = [heartAt(0, 0, 26, '#FFC4DA', '#FF5C92'), heartAt(0, 0, 26, '#FF9CC6', '#F2316F')]
const stars = [star(0, 0, 13, '#FFE89A'), star(0, 0, 13, '#FFFFFF'), star(0, 0, 13, '#FFC4E2')]
const petals = ['#FF8FB8', '#F2316F', '#FFC4DA'].map((color) =>
  path('M0 -12Q12 -6 8 6Q2 14 -6 8Q-12 -4 0 -12Z', color),
)
const confetti = ['#FF6FA5', '#FFC53D', '#4CC9F0', '#8B7BFF', '#5FE0B7'].map((color) =>
  path('M-4 -8H4V8H-4Z', color),
)
const notes = ['#FFC53D', '#FF6FA5', '#B7A0FF'].map(
  (color) => pen('M-2 8V-10L8 -13', color, 3.5) + oval(-6, 9, 5.5, 4, color),
)
const cloud =
  oval(0, 0, 46, 16, '#FFFFFF') + oval(-14, -10, 20, 16, '#FFFFFF') + oval(14, -8, 24, 15, '#FFFFFF')
const bubbles = [round(0, 0, 10, '#FFFFFF', '#8FC8FF')]

/** The gift itself, which is drawn on a field of 120 by 120. */
const gift =
  (name: GiftPicture, place: (part: number) => Place): Scene =>
  (part) =>
    put(`<g transform="translate(-60 -60)">${giftShapes(name)}</g>`, place(part))

/** The places of a gift that jumps up in the middle, sways, and goes. */
const appears =
  (scale: number): ((part: number) => Place) =>
  (part) => ({
    ...center,
    scale: scale * spring(between(part, 0, 0.2)) * (1 + 0.25 * easeIn(between(part, 0.85, 1))),
    turn: 7 * Math.sin(part * 14) * (1 - part),
    opacity: fade(part),
  })

const rays =
  (color: string): Scene =>
  (part) =>
    put(
      `<defs><radialGradient id="ray" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="225"><stop stop-color="${color}" stop-opacity=".55"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></radialGradient></defs>` +
        halo(0, 0, 190, color, 0.75) +
        many(10, (at) => `<g transform="rotate(${at * 36})">${path('M0 0L-20 -230H20Z', 'url(#ray)')}</g>`),
      { ...center, turn: 70 * part, scale: 0.6 + 0.4 * easeOut(between(part, 0, 0.3)), opacity: fade(part) },
    )

/** Darkens the middle, so that lights can shine. */
const night: Scene = (part) => put(halo(0, 0, 239, '#120E3A', 0.95), { ...center, opacity: fade(part) })

const rocketBurst = (x: number, y: number, from: number, color: string): Scene => {
  const spark = oval(0, 0, 4.5, 4.5, color) + oval(0, 0, 2, 2, '#FFFFFF')
  const inner = bursting(18, [spark], { x, y, from, reach: 110 })
  const outer = bursting(26, [spark, star(0, 0, 8, '#FFFFFF')], { x, y, from, reach: 170 })
  return (part) => {
    const way = between(part, from - 0.14, from)
    const trail = way > 0 && way < 1 ? pen(`M${x} ${HEIGHT - way * (HEIGHT - y)}v26`, color, 4) : ''
    return trail + inner(part) + outer(part)
  }
}

const small = (name: GiftPicture, bits: readonly string[]): Effect => ({
  seconds: 1.6,
  scenes: [bursting(24, bits, center), gift(name, appears(1.7))],
})
const middle = (name: GiftPicture, color: string, bits: Scene): Effect => ({
  seconds: 2.6,
  scenes: [rays(color), gift(name, appears(2)), bits],
})

const effects: Readonly<Record<GiftPicture, () => Effect>> = {
  daisy: () => small('daisy', petals),
  lollipop: () => small('lollipop', [...hearts, ...stars]),
  heart: () => small('heart', hearts),
  milkTea: () => small('milkTea', hearts),
  donut: () => small('donut', confetti),
  iceCream: () => small('iceCream', stars),
  kitten: () => small('kitten', hearts),
  rose: () => small('rose', petals),

  cake: () => middle('cake', '#FFE08A', falling(36, confetti)),
  bouquet: () => middle('bouquet', '#FFB3D4', falling(30, petals)),
  bear: () => middle('bear', '#FFD3A8', rising(22, hearts)),
  wishBottle: () => middle('wishBottle', '#9AD4FF', rising(26, stars)),
  perfume: () => middle('perfume', '#FFB3D9', rising(24, [...stars, ...petals])),
  record: () => ({
    seconds: 2.8,
    scenes: [
      rays('#C7B0FF'),
      gift('record', (part) => ({ ...appears(1.9)(part), turn: 300 * part })),
      rising(22, notes, [0.8, 1.5]),
    ],
  }),
  ring: () => middle('ring', '#A9E1FF', (part) => rising(20, hearts)(part) + falling(18, stars)(part)),

  lantern: () => {
    const lamp = `<g transform="translate(-60 -60)">${giftShapes('lantern')}</g>`
    return {
      seconds: 3.4,
      scenes: [
        night,
        rising(16, [lamp], [0.3, 0.65]),
        gift('lantern', (part) => ({ ...appears(1.7)(part), y: 300 - 90 * part })),
      ],
    }
  },
  balloon: () => ({
    seconds: 3.4,
    scenes: [
      (part) =>
        many(6, (at) => {
          const place = {
            x: 30 + ((at * 143) % 310),
            y: -160 + 110 * at + 420 * part,
            scale: 0.8 + (at % 3) * 0.3,
          }
          return put(cloud, { ...place, opacity: fade(part) })
        }),
      gift('balloon', (part) => ({
        x: center.x + 34 * Math.sin(part * 5),
        y: HEIGHT + 140 - 700 * part ** 0.8,
        scale: 2.1,
        turn: 5 * Math.cos(part * 5),
      })),
      rising(16, hearts),
    ],
  }),
  ferrisWheel: () => ({
    seconds: 3.4,
    scenes: [
      night,
      gift('ferrisWheel', appears(2.1)),
      rocketBurst(80, 90, 0.25, '#FF6FA5'),
      rocketBurst(285, 120, 0.42, '#FFC53D'),
    ],
  }),
  meteors: () => ({
    seconds: 3.2,
    scenes: [
      night,
      (part) =>
        many(14, (at) => {
          const way = between(part, at * 0.045, at * 0.045 + 0.32)
          const [x, y] = [170 + ((at * 131) % 330) - way * 330, -50 + way * 330 + ((at * 71) % 170)]
          const tail = path('M0 0L92 -78L4 6Z', '#FFF3C4', 'opacity=".65"')
          return put(tail + star(0, 0, 15, '#FFFFFF'), {
            x,
            y,
            scale: 0.6 + (at % 3) * 0.3,
            opacity: fade(way),
          })
        }),
      gift('meteors', (part) => ({ ...appears(1.6)(part), turn: 0 })),
    ],
  }),
  fireworks: () => ({
    seconds: 3.8,
    scenes: [
      night,
      rocketBurst(180, 170, 0.12, '#FF6FA5'),
      rocketBurst(80, 120, 0.24, '#FFC53D'),
      rocketBurst(280, 210, 0.32, '#5CD6FF'),
      rocketBurst(120, 270, 0.4, '#8BF0C0'),
      rocketBurst(240, 90, 0.46, '#C7A0FF'),
      rocketBurst(180, 200, 0.5, '#FFD8E8'),
    ],
  }),
  sportsCar: () => ({
    seconds: 3.2,
    scenes: [
      rays('#FFB0BC'),
      (part) =>
        many(9, (at) =>
          pen(
            `M${((at * 97 + part * 1700) % 560) - 100} ${170 + at * 18}h${50 + (at % 3) * 30}`,
            '#FFFFFF',
            3,
            0.7 * fade(part),
          ),
        ),
      gift('sportsCar', (part) => ({
        x: center.x + 380 * (1 - easeOut(between(part, 0, 0.3))) - 460 * easeIn(between(part, 0.7, 1)),
        y: center.y + 2 * Math.sin(part * 90),
        scale: 2.4,
      })),
      rising(18, hearts),
    ],
  }),
  castle: () => ({
    seconds: 3.8,
    scenes: [
      night,
      rocketBurst(70, 110, 0.3, '#FF9CC6'),
      rocketBurst(290, 90, 0.4, '#FFE08A'),
      rocketBurst(180, 60, 0.48, '#A9E1FF'),
      gift('castle', (part) => ({
        x: center.x,
        y: 560 - 260 * easeOut(between(part, 0, 0.3)),
        scale: 2.5,
        opacity: fade(part),
      })),
    ],
  }),
  rocket: () => ({
    seconds: 3.6,
    scenes: [
      night,
      falling(26, stars, [0.4, 0.9]),
      (part) =>
        many(16, (at) => {
          const way = between(part, 0.2 + at * 0.022, 0.6 + at * 0.022)
          const side = (at % 2 ? 1 : -1) * (12 + ((at * 29) % 80))
          const place = { x: center.x + side * way, y: 440 - ((at * 13) % 40), scale: 0.4 + 1.5 * way }
          return put(round(0, 0, 24, '#FFFFFF', '#D9CFF2'), { ...place, opacity: 0.8 * fade(way, 0.1, 0.5) })
        }),
      gift('rocket', (part) => ({
        x: center.x + (part < 0.35 ? 2.5 * Math.sin(part * 160) : 0),
        y: 300 - 620 * easeIn(between(part, 0.28, 0.95)),
        scale: 2.2 * spring(between(part, 0, 0.12)),
      })),
    ],
  }),
  whale: () => ({
    seconds: 4.2,
    scenes: [
      night,
      falling(22, stars, [0.3, 0.8]),
      rising(20, bubbles, [0.5, 1.5]),
      gift('whale', (part) => ({
        x: WIDTH + 170 - 700 * part,
        y: center.y + 46 * Math.sin(part * 7),
        scale: 2.6,
        turn: 7 * Math.cos(part * 7),
      })),
    ],
  }),
}

/** Draws the effect that is seen over the whole page when the gift arrives: an animated WebP that plays once. */
export async function drawGiftEffect(name: GiftPicture): Promise<Buffer> {
  const { seconds, scenes } = effects[name]()
  const count = Math.round((seconds * 1000) / FRAME_MS)
  const frames = Array.from({ length: count }, (_, at) => {
    const part = at / (count - 1)
    return sharp(Buffer.from(image(WIDTH, HEIGHT, scenes.map((scene) => scene(part)).join(''))))
      .png({ compressionLevel: 1 })
      .toBuffer()
  })
  return sharp(await Promise.all(frames), { join: { animated: true } })
    .webp({ quality: 64, alphaQuality: 80, effort: 0, loop: 1, delay: frames.map(() => FRAME_MS) })
    .toBuffer()
}
