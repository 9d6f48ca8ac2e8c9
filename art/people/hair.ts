import { oval, path, pen } from './svg'

// A head is drawn around its middle: the face reaches from -52 to 52 and from -70 to 70.
// `back` lies behind the body, `front` over the face.

export interface HairColor {
  base: string
  deep: string
  shine: string
}

export interface HairStyle {
  back: (color: HairColor) => string
  front: (color: HairColor) => string
}

const crown = 'M-57 10C-70 -64 -38 -97 0 -97S70 -64 57 10'
const strands = (color: HairColor, ...lines: string[]) => pen(lines.join(''), color.shine, 3, 0.5)

const fringes = {
  middle: (c: HairColor) =>
    path(`${crown}C55 -12 42 -40 2 -66C-40 -40 -55 -12 -57 10Z`, c.base) +
    strands(c, 'M10 -80Q42 -66 52 -24', 'M-10 -80Q-42 -66 -52 -24'),
  side: (c: HairColor) =>
    path(`${crown}C56 -20 42 -34 16 -42C-6 -48 -20 -56 -26 -66C-30 -44 -50 -28 -57 10Z`, c.base) +
    strands(c, 'M-16 -82Q26 -74 48 -36', 'M-34 -74Q-50 -56 -54 -28'),
  bangs: (c: HairColor) =>
    path(
      `${crown}C54 -4 52 -16 49 -26Q40 -14 30 -20Q20 -12 8 -19Q-4 -12 -14 -19Q-24 -12 -32 -20Q-42 -14 -49 -26C-52 -16 -54 -4 -57 10Z`,
      c.base,
    ) + strands(c, 'M-6 -82Q-16 -60 -16 -36', 'M12 -82Q22 -60 22 -36', 'M-30 -72Q-40 -54 -40 -36'),
  wispy: (c: HairColor) =>
    path(
      `${crown}C55 -10 50 -32 38 -46C30 -52 10 -56 0 -56S-30 -52 -38 -46C-50 -32 -55 -10 -57 10Z`,
      c.base,
    ) +
    path(
      'M-34 -52Q-34 -30 -28 -17Q-24 -36 -18 -54ZM-14 -56Q-16 -32 -8 -18Q-4 -38 0 -56ZM6 -56Q6 -34 13 -18Q18 -38 20 -56ZM24 -54Q26 -34 33 -20Q36 -36 38 -50Z',
      c.base,
      'opacity=".85"',
    ) +
    strands(c, 'M-20 -84Q-46 -66 -52 -28', 'M20 -84Q46 -66 52 -28'),
  back: (c: HairColor) =>
    path('M-55 -4C-66 -66 -36 -94 0 -94S66 -66 55 -4C52 -34 36 -56 0 -60C-36 -56 -52 -34 -55 -4Z', c.base) +
    strands(c, 'M-4 -84Q-38 -74 -50 -34', 'M14 -82Q38 -72 48 -40'),
}

const long = (c: HairColor) => path('M-62 -30C-78 30 -78 110 -70 190H70C78 110 78 30 62 -30Z', c.deep)
const wavy = (c: HairColor) =>
  path(
    'M-60 -40C-86 -10 -66 24 -82 54C-96 82 -72 104 -86 134C-92 156 -70 176 -50 186H50C70 176 92 156 86 134C72 104 96 82 82 54C66 24 86 -10 60 -40Z',
    c.deep,
  ) + pen('M-72 10Q-62 40 -74 66T-72 120M72 10Q62 40 74 66T72 120', c.base, 7, 0.8)
const bob = (c: HairColor) =>
  path('M-60 -36C-82 10 -76 56 -58 70Q-40 76 -30 62H30Q40 76 58 70C76 56 82 10 60 -36Z', c.deep)
const shoulder = (c: HairColor) =>
  path('M-61 -34C-78 16 -80 70 -74 104Q-52 118 -36 96H36Q52 118 74 104C80 70 78 16 61 -34Z', c.deep)
const none = () => ''

const ponytail = (c: HairColor) =>
  path('M26 -80C84 -110 112 -50 92 10C86 44 98 66 78 96C74 60 66 40 66 6C66 -30 56 -50 26 -56Z', c.deep) +
  pen('M60 -72C92 -62 88 -14 82 20', c.base, 5, 0.8)
const bun = (c: HairColor) =>
  oval(4, -106, 31, 28, c.deep) + pen('M-14 -112Q2 -128 22 -114M-10 -98Q8 -112 26 -100', c.base, 4, 0.9)
const lowBun = (c: HairColor) => oval(52, 44, 24, 26, c.deep) + pen('M44 32Q62 34 66 52', c.base, 4, 0.9)
const twoBuns = (c: HairColor) =>
  oval(-42, -84, 23, 22, c.deep) +
  oval(42, -84, 23, 22, c.deep) +
  pen('M-54 -88Q-42 -100 -30 -90M30 -90Q42 -100 54 -88', c.base, 4, 0.9)

/** Two plaits that fall over the shoulders. They belong to `front`. */
const plaits = (c: HairColor) =>
  [-1, 1]
    .map(
      (side) =>
        [0, 1, 2, 3]
          .map((at) => oval(side * (64 - at * 2), 44 + at * 22, 13 - at, 14, at % 2 ? c.deep : c.base))
          .join('') + oval(side * 57, 122, 7, 5, '#FF7A8A'),
    )
    .join('')

const locks = (c: HairColor) =>
  path(
    'M-57 0C-72 50 -66 96 -76 132Q-52 128 -50 92C-46 60 -52 30 -50 4ZM57 0C72 50 66 96 76 132Q52 128 50 92C46 60 52 30 50 4Z',
    c.base,
  )

export const womensHair: HairStyle[] = [
  { back: long, front: fringes.middle },
  { back: wavy, front: fringes.side },
  { back: bob, front: fringes.bangs },
  { back: ponytail, front: fringes.wispy },
  { back: long, front: (c) => locks(c) + fringes.bangs(c) },
  { back: bun, front: fringes.back },
  { back: shoulder, front: fringes.side },
  { back: wavy, front: fringes.middle },
  { back: twoBuns, front: fringes.wispy },
  { back: bob, front: fringes.side },
  { back: none, front: (c) => plaits(c) + fringes.bangs(c) },
  { back: lowBun, front: fringes.middle },
  { back: shoulder, front: fringes.wispy },
  { back: wavy, front: (c) => locks(c) + fringes.wispy(c) },
]

const sides = (c: HairColor) =>
  path(
    'M-56 12C-60 -20 -56 -44 -48 -54L-46 -22Q-50 -8 -50 10ZM56 12C60 -20 56 -44 48 -54L46 -22Q50 -8 50 10Z',
    c.deep,
  )

export const mensHair: HairStyle[] = [
  // side part
  {
    back: none,
    front: (c) =>
      sides(c) +
      path(
        'M-56 -14C-66 -62 -44 -100 4 -100C46 -100 66 -66 56 -14C52 -32 48 -42 42 -50C14 -46 -14 -50 -30 -62C-38 -48 -50 -36 -56 -14Z',
        c.base,
      ) +
      strands(c, 'M-22 -80Q14 -92 44 -62'),
  },
  // textured crop
  {
    back: none,
    front: (c) =>
      sides(c) +
      path(
        'M-56 -14C-66 -60 -52 -88 -36 -88Q-30 -102 -10 -98Q6 -108 20 -98Q42 -98 48 -80C62 -68 60 -36 56 -14C54 -28 52 -38 46 -46L34 -36L26 -48L12 -36L2 -49L-12 -36L-20 -48L-34 -37L-46 -46C-52 -38 -54 -28 -56 -14Z',
        c.base,
      ) +
      strands(c, 'M-26 -82L-18 -64', 'M0 -88L6 -66', 'M26 -84L30 -64'),
  },
  // curtains
  {
    back: none,
    front: (c) =>
      path(
        'M-57 8C-72 -62 -40 -100 0 -98S72 -62 57 8C54 -14 52 -26 44 -30C24 -34 8 -46 0 -68C-8 -46 -24 -34 -44 -30C-52 -26 -54 -14 -57 8Z',
        c.base,
      ) + strands(c, 'M8 -82Q36 -74 46 -44', 'M-8 -82Q-36 -74 -46 -44'),
  },
  // quiff
  {
    back: none,
    front: (c) =>
      sides(c) +
      path(
        'M-55 -20C-62 -56 -54 -78 -40 -86C-34 -112 14 -120 40 -104C64 -96 62 -50 55 -20C52 -36 48 -48 42 -56C18 -62 -18 -62 -42 -54C-50 -46 -53 -34 -55 -20Z',
        c.base,
      ) +
      strands(c, 'M-28 -76Q-10 -104 30 -98', 'M-10 -72Q8 -92 40 -86'),
  },
  // curls
  {
    back: none,
    front: (c) =>
      sides(c) +
      [
        [-44, -50, 17],
        [-40, -74, 19],
        [-20, -88, 20],
        [4, -94, 20],
        [27, -86, 20],
        [43, -70, 18],
        [47, -48, 15],
        [-26, -58, 15],
        [-4, -64, 16],
        [20, -60, 15],
      ]
        .map(([x, y, r]) => oval(x!, y!, r!, r!, c.base))
        .join('') +
      strands(c, 'M-34 -80Q-24 -92 -14 -84', 'M-2 -98Q10 -104 18 -92', 'M28 -82Q40 -84 42 -70'),
  },
  // buzz cut
  {
    back: none,
    front: (c) =>
      path(
        'M-54 -14C-62 -62 -38 -86 0 -86S62 -62 54 -14C50 -40 36 -56 0 -58C-36 -56 -50 -40 -54 -14Z',
        c.deep,
        'opacity=".92"',
      ),
  },
  // long fringe to one side
  {
    back: none,
    front: (c) =>
      sides(c) +
      path(
        'M-57 0C-70 -62 -40 -98 2 -98C46 -98 70 -62 57 0C54 -16 52 -26 46 -34Q30 -18 8 -22Q-8 -20 -20 -28Q-36 -18 -48 -28C-52 -20 -55 -12 -57 0Z',
        c.base,
      ) +
      strands(c, 'M-20 -82Q10 -66 20 -38', 'M6 -86Q34 -70 42 -46'),
  },
]

export const hairColors: HairColor[] = [
  { base: '#33272A', deep: '#241B1F', shine: '#6B5560' },
  { base: '#4A332C', deep: '#35231F', shine: '#8A6555' },
  { base: '#2B2B38', deep: '#1E1E2A', shine: '#5F6180' },
  { base: '#6E4433', deep: '#52301F', shine: '#B07D5F' },
  { base: '#3D2B2B', deep: '#2A1C1E', shine: '#7D5C58' },
  { base: '#8A5A3C', deep: '#6B4229', shine: '#C99B74' },
  { base: '#553A4A', deep: '#3E2836', shine: '#94708A' },
]
export const greyHair: HairColor = { base: '#6F6A6E', deep: '#565157', shine: '#B3ADB2' }
export const virtualHairColors: HairColor[] = [
  { base: '#B9A6F5', deep: '#8F7BDB', shine: '#E6DDFF' },
  { base: '#F5A6C8', deep: '#D97BA6', shine: '#FFDCEB' },
  { base: '#8FC9F0', deep: '#65A3D6', shine: '#D6EFFF' },
  { base: '#D9DDEA', deep: '#AEB5CC', shine: '#FFFFFF' },
  { base: '#5B4A8A', deep: '#42346B', shine: '#A08BE0' },
  { base: '#8FDCCB', deep: '#5FB8A5', shine: '#D9FFF6' },
]
