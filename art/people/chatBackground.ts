import { box, group, image, light, many, oval, path, pen, shade } from './svg'
import { Traits } from './traits'

const width = 390
const height = 844

/**
 * The pictures behind chats. The app darkens them, so that white lines can be read: the colours here are brighter than
 * they are seen. The middle, where the messages stand, is calm.
 */
export const chatBackgrounds = {
  dawn: (t: Traits) =>
    ground('#4A9BFF', '#A58BFF', '#FF86C2') +
    sun(272, 300, 52, '#FFA3CB') +
    clouds(t, 5, 150, 420, '#D3B8FF') +
    ridge(640, '#9D74FF') +
    ridge(706, '#7A5CF5') +
    ridge(768, '#5B49DE'),

  sea: (t: Traits) =>
    ground('#1F95FF', '#4FC6FF', '#8DF3F0') +
    sun(110, 190, 42, '#C4F4FF') +
    clouds(t, 4, 90, 300, '#9ADCFF') +
    `<defs>${shade('water', '#0FA9E6', '#3FE6D2')}</defs>${box(0, 560, width, 284, 'url(#water)')}` +
    many(16, () => {
      const [x, y] = [t.between(0, 340), t.between(575, 720)]
      return pen(`M${x} ${y}h${t.between(14, 52)}`, '#A8FFF4', 3, 0.7)
    }) +
    path('M0 750Q100 716 210 742T390 728V844H0Z', '#8FF5EA', 'opacity=".8"') +
    path('M0 762Q100 728 210 754T390 740V844H0Z', '#FFB08F'),

  meadow: (t: Traits) =>
    ground('#2E9DFF', '#5FCFFF', '#84F2DC') +
    sun(300, 170, 40, '#D2FFF4') +
    clouds(t, 5, 90, 330, '#9FE2FF') +
    ridge(610, '#63E68E') +
    ridge(680, '#38D27C') +
    ridge(750, '#1DB86C') +
    many(34, () =>
      flower(
        t.between(0, width),
        t.between(740, 836),
        t.between(3, 6),
        t.pick(['#BFFFE0', '#FFDD57', '#FF8FC8']),
      ),
    ),

  balloons: (t: Traits) =>
    ground('#3D8BFF', '#8E9CFF', '#E79BFF') +
    clouds(t, 7, 130, 760, '#B9C8FF') +
    balloon(86, 210, 1.1, '#FF7E9C', '#FFD3DD') +
    balloon(306, 330, 0.8, '#FFB43D', '#FFEBC0') +
    balloon(196, 118, 0.5, '#7C8CFF', '#DADFFF') +
    ridge(770, '#7A6BF2'),

  blossoms: (t: Traits) =>
    ground('#FF5C9F', '#F66CC6', '#B77DFF') +
    pen('M-10 70Q120 60 240 130T400 150', '#8E3F62', 9) +
    pen('M150 82Q190 150 260 190', '#8E3F62', 6) +
    many(42, () => {
      const x = t.between(0, width)
      return flower(
        x,
        70 + x * 0.2 + t.between(-46, 60),
        t.between(6, 12),
        t.pick(['#FFC9E2', '#FF8FC0', '#FFACD2']),
      )
    }) +
    many(22, () =>
      oval(t.between(0, width), t.between(260, 830), 5, 3.4, t.pick(['#FFC9E2', '#FF9CCB']), 0.9),
    ),

  lanterns: (t: Traits) =>
    ground('#5B6BE8', '#B684F0', '#FF86C0') +
    many(40, () => oval(t.between(0, width), t.between(0, 420), 1.5, 1.5, '#fff', 0.9)) +
    many(13, (at) => lantern(t.between(10, 370), 60 + at * 48 + t.between(-20, 20), t.between(0.5, 1.15))) +
    ridge(760, '#7E62CC') +
    ridge(800, '#6650B4'),
} as const

export type ChatBackground = keyof typeof chatBackgrounds

export const drawChatBackground = (name: ChatBackground): string =>
  image(width, height, chatBackgrounds[name](new Traits(name)))

const ground = (...colors: string[]) =>
  `<defs>${shade('sky', ...colors)}${light('glow', '#FFE9B8', 0.75)}</defs>${box(0, 0, width, height, 'url(#sky)')}`

const sun = (x: number, y: number, r: number, color: string) =>
  `<defs>${light('halo', color, 0.7)}</defs>${oval(x, y, r * 4, r * 4, 'url(#halo)')}${oval(x, y, r, r, color)}`

const clouds = (t: Traits, count: number, top: number, bottom: number, color: string) =>
  many(count, (at) => {
    const scale = t.between(0.8, 1.9)
    const x = ((at * 137) % 400) - 40 + t.between(-20, 20)
    const y = top + ((bottom - top) * at) / count
    const shape =
      'M14 40C5 40 0 34 0 27C0 20 6 15 12 15C14 6 22 0 31 0C41 0 48 6 51 14C60 13 68 18 68 27C68 35 62 40 54 40Z'
    return group(path(shape, color, 'opacity=".7"'), `translate(${x} ${y}) scale(${scale})`)
  })

const ridge = (top: number, fill: string) => {
  const lift = (top * 7) % 40
  return path(
    `M0 ${top + lift}C70 ${top - 40} 140 ${top - 10} 200 ${top + 20}S330 ${top - 30 - lift} 390 ${top}V844H0Z`,
    fill,
  )
}

const flower = (x: number, y: number, r: number, color: string) =>
  group(
    many(5, (at) => `<ellipse cy="-4" rx="3" ry="4.4" fill="${color}" transform="rotate(${at * 72})"/>`) +
      oval(0, 0, 2.2, 2.2, '#FFC93C'),
    `translate(${x} ${y}) scale(${r / 6})`,
  )

const balloon = (x: number, y: number, scale: number, color: string, stripe: string) =>
  group(
    path(
      'M0 -70C42 -70 62 -38 56 -6C50 24 22 42 14 62H-14C-22 42 -50 24 -56 -6C-62 -38 -42 -70 0 -70Z',
      color,
    ) +
      path(
        'M0 -70C18 -70 26 -38 24 -6C21 24 9 42 6 62H-6C-9 42 -21 24 -24 -6C-26 -38 -18 -70 0 -70Z',
        stripe,
      ) +
      pen('M-12 64L-9 84M12 64L9 84', '#A8745A', 2) +
      box(-12, 84, 24, 17, '#C98F63', 4),
    `translate(${x} ${y}) scale(${scale})`,
  )

const lantern = (x: number, y: number, scale: number) =>
  group(
    oval(0, 0, 44, 44, 'url(#glow)', 0.7) +
      path('M-15 -20Q0 -27 15 -20L19 16Q0 23 -19 16Z', '#FFB648') +
      path('M-8 -22Q0 -25 8 -22L10 18Q0 21 -10 18Z', '#FFE3A0'),
    `translate(${x} ${y}) scale(${scale})`,
  )
