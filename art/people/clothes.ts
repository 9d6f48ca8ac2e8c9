import { box, many, oval, path, pen } from './svg'

interface Cloth {
  main: string
  deep: string
  accent: string
}

// The body begins below the neck, at 96, and ends far under the picture's edge.
const body = (wide: number) =>
  `M${-wide} 260C${-wide} 150 ${-wide + 22} 126 -34 104Q0 128 34 104C${wide - 22} 126 ${wide} 150 ${wide} 260Z`
const folds = (wide: number, color: string) =>
  pen(
    `M${-wide + 40} 260Q${-wide + 36} 190 ${-wide + 48} 168M${wide - 40} 260Q${wide - 36} 190 ${wide - 48} 168`,
    color,
    3,
    0.5,
  )

const tee = (c: Cloth, wide: number) =>
  path(body(wide), c.main) + pen('M-36 105Q0 134 36 105', c.deep, 6) + folds(wide, c.deep)

const striped = (c: Cloth, wide: number) =>
  path(body(wide), '#FFF8F2') +
  many(5, (at) =>
    pen(
      `M${-wide + 26 - at * 5} ${132 + at * 13}Q0 ${150 + at * 13} ${wide - 26 + at * 5} ${132 + at * 13}`,
      c.main,
      6,
    ),
  ) +
  pen('M-36 105Q0 134 36 105', c.main, 6)

const hoodie = (c: Cloth, wide: number) =>
  path('M-62 134C-76 96 -44 82 -34 90Q0 132 34 90C44 82 76 96 62 134Q0 168 -62 134Z', c.deep) +
  path(body(wide), c.main) +
  path('M-50 118Q-46 100 -32 100Q0 136 32 100Q46 100 50 118Q22 148 0 146T-50 118Z', c.deep) +
  pen('M-16 142V176M16 142V170', '#fff', 4) +
  folds(wide, c.deep)

const shirt = (c: Cloth, wide: number) =>
  path(body(wide), c.main) +
  path('M-14 112L0 134L14 112V106H-14Z', '#F3C9AE') +
  path('M-38 98L-44 122L-18 146L0 128L-30 96ZM38 98L44 122L18 146L0 128L30 96Z', '#fff') +
  pen('M0 132V260', c.deep, 2.5) +
  many(3, (at) => oval(6, 158 + at * 26, 2.6, 2.6, c.deep)) +
  folds(wide, c.deep)

const blazer = (c: Cloth, wide: number) =>
  path(body(wide), c.accent) +
  path(
    `M${-wide} 260C${-wide} 150 ${-wide + 22} 126 -38 102L-6 200V260ZM${wide} 260C${wide} 150 ${wide - 22} 126 38 102L6 200V260Z`,
    c.main,
  ) +
  path('M-40 102L-56 142L-36 150L-6 204L-24 108ZM40 102L56 142L36 150L6 204L24 108Z', c.deep)

const turtleneck = (c: Cloth, wide: number) =>
  path(body(wide), c.main) +
  path('M-31 80Q0 96 31 80L36 112Q0 132 -36 112Z', c.deep) +
  many(7, (at) => pen(`M${-24 + at * 8} ${90 + (at % 2)}V114`, c.main, 2, 0.8)) +
  folds(wide, c.deep)

const dress = (c: Cloth, wide: number) =>
  path(body(wide), 'url(#skin)') +
  path(
    `M${-wide} 260C${-wide} 190 -84 166 -66 150Q-52 136 -44 124Q-22 146 0 139Q22 146 44 124Q52 136 66 150C84 166 ${wide} 190 ${wide} 260Z`,
    c.main,
  ) +
  pen('M-45 126L-42 108M45 126L42 108', c.main, 9) +
  pen('M-44 126Q-22 147 0 140Q22 147 44 126', c.deep, 3, 0.7)

const knit = (c: Cloth, wide: number) =>
  path(body(wide), c.accent) +
  pen('M-34 108Q0 132 34 108', '#fff', 5) +
  path(
    `M${-wide} 260C${-wide} 150 ${-wide + 22} 126 -42 104Q-30 180 -22 260ZM${wide} 260C${wide} 150 ${wide - 22} 126 42 104Q30 180 22 260Z`,
    c.main,
  ) +
  many(3, (at) => oval(-30 + at * 2, 176 + at * 28, 4, 4, '#fff')) +
  folds(wide, c.deep)

const overalls = (c: Cloth, wide: number) =>
  tee({ ...c, main: '#FFF6EC', deep: '#EBD9C6' }, wide) +
  path('M-46 176H46V260H-46Z', c.main) +
  pen('M-42 180L-58 118M42 180L58 118', c.main, 13) +
  oval(-42, 184, 5, 5, '#FFD45E') +
  oval(42, 184, 5, 5, '#FFD45E') +
  box(-18, 204, 36, 26, c.deep, 5)

const sporty = (c: Cloth, wide: number) =>
  path(body(wide), c.main) +
  path('M-34 92Q0 124 34 92L38 112Q0 140 -38 112Z', c.accent) +
  pen('M0 128V260', '#fff', 4) +
  pen(`M${-wide + 16} 150L${-wide + 34} 260M${wide - 16} 150L${wide - 34} 260`, '#fff', 5)

export const womensClothes = [dress, knit, striped, turtleneck, hoodie, shirt, tee, overalls, blazer, dress]
export const mensClothes = [tee, shirt, hoodie, blazer, turtleneck, striped, sporty, knit]

export const cloths: Cloth[] = [
  { main: '#FF8A7A', deep: '#EB6A5C', accent: '#FFF3EC' },
  { main: '#7FA8F0', deep: '#5F87D6', accent: '#F4F8FF' },
  { main: '#FFC768', deep: '#EDA83C', accent: '#FFF9EC' },
  { main: '#A48BEA', deep: '#8469D1', accent: '#F6F1FF' },
  { main: '#5FBFA6', deep: '#3F9E86', accent: '#EFFCF8' },
  { main: '#F7F1EA', deep: '#DDD0C2', accent: '#FF9C8A' },
  { main: '#4C5B7D', deep: '#364362', accent: '#E9EEF8' },
  { main: '#F29BB8', deep: '#DB7798', accent: '#FFF3F7' },
  { main: '#C98F6B', deep: '#A8704D', accent: '#FFF5EA' },
  { main: '#5A5560', deep: '#413D47', accent: '#EDE8F2' },
]
