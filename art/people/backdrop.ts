import { box, light, many, oval, path, pen, shade } from './svg'
import type { Traits } from './traits'

const bokeh = (traits: Traits, colors: string[]) =>
  many(9, () => {
    const radius = traits.between(10, 34)
    return oval(traits.between(0, 400), traits.between(0, 330), radius, radius, traits.pick(colors), 0.28)
  })

const plain = (top: string, bottom: string, lights: string[]) => (traits: Traits) =>
  `<defs>${shade('back', top, bottom)}</defs>${box(0, 0, 400, 400, 'url(#back)')}${bokeh(traits, lights)}`

const seaside = () =>
  `<defs>${shade('back', '#8FD3F5', '#FFE7C9')}${shade('water', '#4FB3DC', '#9FE0E8')}</defs>${box(0, 0, 400, 400, 'url(#back)')}${oval(320, 90, 34, 34, '#FFF4D6')}${box(0, 210, 400, 190, 'url(#water)')}` +
  `${pen('M20 240H80M120 262H210M300 236H380M250 290H340M10 300H90', '#fff', 4, 0.6)}${path('M0 340Q110 300 220 340T400 330V400H0Z', '#FFE3B5')}${oval(70, 70, 44, 16, '#fff', 0.8)}${oval(100, 60, 34, 18, '#fff', 0.8)}`

const mountains = () =>
  `<defs>${shade('back', '#FFC7B0', '#FFEBD9')}</defs>${box(0, 0, 400, 400, 'url(#back)')}${oval(90, 100, 36, 36, '#FFF6DC')}${path('M0 260L90 150L160 220L260 110L400 250V400H0Z', '#C6A2C9')}${path('M0 320L120 220L220 300L320 210L400 280V400H0Z', '#9A84BF')}${path('M0 360Q100 310 200 350T400 340V400H0Z', '#7AAE9A')}`

const evening = (traits: Traits) =>
  `<defs>${shade('back', '#2E2A5E', '#8A5A9C', '#FF9E8A')}</defs>${box(0, 0, 400, 400, 'url(#back)')}` +
  many(9, (at) => {
    const height = traits.between(90, 230)
    return (
      box(at * 46 - 6, 400 - height, 42, height, at % 2 ? '#2A2550' : '#352E63', 3) +
      many(6, (n) =>
        box(
          at * 46 + 2 + (n % 2) * 16,
          412 - height + Math.floor(n / 2) * 26,
          9,
          12,
          '#FFD98A',
          2,
          (at + n) % 3 ? 0.85 : 0.15,
        ),
      )
    )
  }) +
  bokeh(traits, ['#FFD98A', '#FF9EC2', '#9FB8FF'])

const cafe = (traits: Traits) =>
  `<defs>${shade('back', '#F8E3CC', '#EBC7A3')}${shade('window', '#CDEBF7', '#FFF3DC')}</defs>${box(0, 0, 400, 400, 'url(#back)')}${box(30, 30, 150, 210, 'url(#window)', 12)}${pen('M105 30V240M30 130H180', '#fff', 7)}` +
  `${pen('M290 0V70', '#8A6548', 3)}${path('M254 110Q256 70 290 70T326 110Z', '#FF8F6B')}${oval(290, 112, 20, 9, '#FFF2C4')}${box(230, 180, 170, 9, '#B98360', 4)}${many(5, (at) => box(244 + at * 28, 142 + (at % 2) * 6, 18, 38 - (at % 2) * 6, traits.pick(['#FF8A7A', '#7FA8F0', '#FFC768', '#5FBFA6']), 4))}`

const garden = (traits: Traits) =>
  `<defs>${shade('back', '#DDF3E4', '#A9DDBE')}</defs>${box(0, 0, 400, 400, 'url(#back)')}${many(12, () => {
    const [x, y] = [traits.between(0, 400), traits.between(20, 380)]
    return `<g transform="translate(${x} ${y}) rotate(${traits.between(0, 360)})">${path('M0 0Q26 -24 62 0Q26 24 0 0Z', traits.pick(['#7CC79B', '#93D6AE', '#5FB287']), 'opacity=".7"')}</g>`
  })}${bokeh(traits, ['#fff', '#FFF3B8'])}`

const blossom = (traits: Traits) =>
  `<defs>${shade('back', '#CFE8FB', '#FFE8F0')}</defs>${box(0, 0, 400, 400, 'url(#back)')}${pen('M-10 120Q90 90 130 20M410 190Q330 150 300 60M60 98Q90 110 120 150', '#8A6560', 8)}${many(
    26,
    (at) => {
      const [x, y] =
        at % 2
          ? [traits.between(0, 170), traits.between(0, 170)]
          : [traits.between(270, 400), traits.between(30, 220)]
      return (
        many(5, (n) =>
          oval(x + Math.cos(n * 1.257) * 8, y + Math.sin(n * 1.257) * 8, 7, 7, '#FFB7CE', 0.85),
        ) + oval(x, y, 4, 4, '#FF7FA5')
      )
    },
  )}`

const studio = (traits: Traits) => {
  const [ground, shape] = traits.pick([
    ['#FFD9CC', '#FF9C85'],
    ['#E3DBFF', '#B29CFF'],
    ['#D3ECFF', '#8CC6FF'],
    ['#FFECC2', '#FFC95C'],
    ['#D6F5EA', '#86DABE'],
  ])
  return `<defs>${light('halo', '#fff', 0.9)}</defs>${box(0, 0, 400, 400, ground!)}${oval(200, 200, 158, 158, shape!)}${oval(140, 90, 220, 200, 'url(#halo)', 0.6)}`
}

const scenes = [
  studio,
  seaside,
  plain('#FFE0D6', '#FFB8A3', ['#fff', '#FFD98A', '#FF8A7A']),
  evening,
  garden,
  plain('#E4DCFF', '#B8A6F2', ['#fff', '#FFC7E0', '#8B6CFF']),
  cafe,
  studio,
  mountains,
  blossom,
  plain('#D6EEFF', '#9CCBF5', ['#fff', '#FFF1C2', '#6FA8F5']),
  plain('#FFF1D9', '#FFD08F', ['#fff', '#FF9E6B', '#FFE9A8']),
]

/** The place behind a person, 400 by 400. */
export const backdrop = (traits: Traits) => traits.pick(scenes)(traits)

/** The place where the AI companions live: rings of light in a deep sky. */
export function virtualRoom(traits: Traits): string {
  const [top, low, ring] = traits.pick([
    ['#2B2166', '#8C6CF0', '#7FF0FF'],
    ['#1D2B66', '#5C9CF0', '#B9A6FF'],
    ['#43205E', '#E87FB8', '#FFD9F0'],
    ['#123F5C', '#4FC4C4', '#D9FFF6'],
  ] as const)
  return (
    `<defs>${shade('back', top, low)}${light('halo', ring, 0.8)}</defs>${box(0, 0, 400, 400, 'url(#back)')}${oval(200, 190, 210, 210, 'url(#halo)', 0.75)}` +
    `<g fill="none" stroke="${ring}" stroke-width="2.5"><circle cx="200" cy="185" r="158" opacity=".8"/><circle cx="200" cy="185" r="178" opacity=".35" stroke-dasharray="3 14" stroke-linecap="round"/><ellipse cx="200" cy="185" rx="230" ry="62" opacity=".4" transform="rotate(${traits.between(-30, 30)} 200 185)"/></g>` +
    many(24, () => {
      const radius = traits.between(1, 3.6)
      return oval(traits.between(0, 400), traits.between(0, 400), radius, radius, '#fff', 0.8)
    })
  )
}
