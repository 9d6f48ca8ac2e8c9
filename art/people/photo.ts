import { box, group, image, light, many, oval, path, pen, shade } from './svg'
import { Traits } from './traits'

const width = 480
const height = 600
/** Draws a scene. `sway` goes from -1 to 1 and back in a film, and is 0 in a photo. */
type Scene = (traits: Traits, sway: number) => string

const sky = (...colors: string[]) =>
  `<defs>${shade('sky', ...colors)}${light('glow', '#FFF6DA', 0.95)}</defs>${box(0, 0, width, height, 'url(#sky)')}`
const sun = (x: number, y: number, r = 34) =>
  oval(x, y, r * 4.5, r * 4.5, 'url(#glow)') + oval(x, y, r, r, '#FFF9E8')
const cloud = (x: number, y: number, s: number, opacity = 0.9) =>
  group(
    path(
      'M14 40C5 40 0 34 0 27C0 20 6 15 12 15C14 6 22 0 31 0C41 0 48 6 51 14C60 13 68 18 68 27C68 35 62 40 54 40Z',
      '#fff',
      `opacity="${opacity}"`,
    ),
    `translate(${x} ${y}) scale(${s})`,
  )
const hill = (traits: Traits, top: number, fill: string) => {
  const [a, b, c] = [traits.between(-50, 30), traits.between(-40, 50), traits.between(-50, 40)]
  return path(
    `M0 ${top + a}C90 ${top + a - 70} 150 ${top + b + 40} 240 ${top + b}S400 ${top + c - 50} 480 ${top + c}V600H0Z`,
    fill,
  )
}
const tree = (x: number, y: number, s: number, leaf: string) =>
  group(
    box(-4, -30, 8, 34, '#8A6548', 3) + oval(0, -52, 27, 31, leaf) + oval(-8, -60, 13, 14, '#fff', 0.14),
    `translate(${x} ${y}) scale(${s})`,
  )
const pine = (x: number, y: number, s: number, leaf: string) =>
  group(
    box(-3, -8, 6, 14, '#7A5A44') + path('M0 -78L22 -38H12L27 -8H-27L-12 -38H-22Z', leaf),
    `translate(${x} ${y}) scale(${s})`,
  )

const landscape: Scene = (t, sway) => {
  const [top, low, far, mid, near, leaf] = t.pick([
    ['#8CCBF2', '#EAF6FF', '#A9C4E8', '#8FCBA6', '#6DB58A', '#4E9C72'],
    ['#FFB38F', '#FFE9CE', '#C99CC2', '#A88BC2', '#7E78AE', '#5F5E94'],
    ['#BFE3F5', '#FFF3E0', '#E8B98A', '#F2A65C', '#DB8743', '#C46A34'],
    ['#9AB8F5', '#F3E6FF', '#C5B3EA', '#A9D3C0', '#83BFA4', '#5A9F86'],
  ] as const)
  const peaks = path(
    `M-20 360L${t.between(70, 130)} ${t.between(170, 230)}L210 330L${t.between(290, 350)} ${t.between(150, 210)}L500 370V600H-20Z`,
    far,
  )
  return (
    sky(top, low) +
    sun(t.between(80, 400), t.between(80, 170)) +
    cloud(t.between(0, 150) + 22 * sway, 70, 1.4) +
    cloud(t.between(240, 380) - 14 * sway, 130, 1) +
    peaks +
    hill(t, 380, mid) +
    hill(t, 450, near) +
    many(7, (at) =>
      (at % 2 ? pine : tree)(
        30 + at * 70 + t.between(-18, 18),
        500 + t.between(-30, 60),
        t.between(0.9, 1.6),
        leaf,
      ),
    ) +
    many(16, () => oval(t.between(0, 480), t.between(540, 596), 4, 4, t.pick(['#fff', '#FFD45E', '#FF9DB8'])))
  )
}

const sea: Scene = (t, sway) => {
  const [top, low, water, foam] = t.pick([
    ['#7CC7F2', '#EAF7FF', '#3FA9D8', '#A5E6EC'],
    ['#FF9E8A', '#FFE0B8', '#7E86C8', '#FFC9B8'],
    ['#B49CF0', '#FFD3DE', '#6C7BD0', '#E8C7F0'],
  ] as const)
  const boat = group(
    path('M-40 0H44L28 20H-26Z', '#fff') +
      path('M0 -8V-84L44 -8Z', '#FF8A6C') +
      path('M-6 -8V-66L-34 -8Z', '#FFE3D6'),
    `translate(${t.between(120, 360) + 12 * sway} 318) scale(${t.between(0.6, 1)}) rotate(${5 * sway})`,
  )
  const palm = group(
    pen('M0 0C-14 -70 -4 -140 24 -190', '#9A6B48', 13) +
      many(6, (at) =>
        group(
          path('M0 0Q44 -34 96 4Q46 -8 0 0Z', at % 2 ? '#4FA878' : '#66BF8D'),
          `translate(24 -190) rotate(${at * 58 - 40 + 4 * sway})`,
        ),
      ),
    'translate(54 590) scale(1.25)',
  )
  const parasol = group(
    pen('M0 0V-120', '#fff', 6) +
      path('M-80 -110A80 66 0 0 1 80 -110Q54 -126 27 -110Q0 -126 -27 -110Q-54 -126 -80 -110Z', '#FF7A6C') +
      path('M-27 -110Q-22 -160 0 -176Q22 -160 27 -110Q0 -126 -27 -110Z', '#fff'),
    'translate(360 560) rotate(10)',
  )
  return (
    sky(top, low) +
    sun(t.between(120, 360), 200, 38) +
    cloud(t.between(0, 120), 80, 1.5, 0.8) +
    cloud(t.between(260, 360), 50, 1.2, 0.7) +
    `<defs>${shade('water', water, foam)}</defs>${box(0, 300, 480, 300, 'url(#water)')}` +
    many(14, () => {
      const [x, y] = [t.between(0, 440), t.between(315, 470)]
      return pen(`M${x + 16 * sway} ${y}h${t.between(20, 60)}`, '#fff', 3.5, 0.55)
    }) +
    boat +
    path('M0 500Q120 460 250 490T480 478V600H0Z', '#fff', 'opacity=".7"') +
    path('M0 514Q120 474 250 504T480 492V600H0Z', '#FFE2B4') +
    t.pick([palm, parasol, palm + parasol]) +
    oval(230, 566, 9, 6, '#FF9C85') +
    oval(262, 580, 6, 4, '#fff')
  )
}

const towers = (t: Traits, top: number, fill: string, lit: string, share: number) =>
  many(8, (at) => {
    const tall = t.between(120, 330)
    const x = at * 62 - 8
    return (
      box(x, top - tall, 56, tall + 300, fill, 4) +
      many(12, (n) =>
        t.chance(share)
          ? box(x + 8 + (n % 3) * 15, top - tall + 16 + Math.floor(n / 3) * 28, 9, 14, lit, 2, 0.9)
          : '',
      )
    )
  })

const night: Scene = (t) => {
  const [top, low] = t.pick([
    ['#1D1B4B', '#6B4B9C'],
    ['#14264F', '#3F7FA8'],
    ['#2B1B4A', '#C2608A'],
  ] as const)
  return (
    sky(top, low) +
    many(30, () => oval(t.between(0, 480), t.between(0, 240), 1.6, 1.6, '#fff', 0.8)) +
    sun(t.between(80, 400), 90, 24) +
    towers(t, 430, '#3A3272', '#FFD98A', 0.35) +
    towers(t, 500, '#241F50', '#FFE7A8', 0.55) +
    `<defs>${shade('river', '#2A2560', '#6A4A9A')}</defs>${box(0, 500, 480, 100, 'url(#river)')}` +
    many(22, () => {
      const [x, y] = [t.between(0, 460), t.between(508, 592)]
      return pen(`M${x} ${y}h${t.between(10, 46)}`, t.pick(['#FFD98A', '#FF9EC2', '#9FC3FF']), 3.5, 0.7)
    }) +
    pen('M-10 506Q240 470 490 506', '#FFD98A', 5) +
    many(9, (at) => oval(at * 60, 500 - Math.sin((at / 8) * Math.PI) * 18, 7, 7, '#FFF3C4'))
  )
}

const street: Scene = (t) => {
  const walls = ['#FFB199', '#FFD98A', '#A9D3F5', '#C9B8F5', '#A5DCC2', '#F7B8CB']
  const start = Math.floor(t.between(0, 5))
  const house = (at: number) => {
    const x = at * 124 - 6
    const top = 190 + ((at * 53 + start * 31) % 90)
    const color = walls[(at + start) % walls.length]!
    return (
      box(x, top, 118, 330, color) +
      path(`M${x - 6} ${top}L${x + 59} ${top - 52}L${x + 124} ${top}Z`, '#A8655A') +
      many(
        4,
        (n) =>
          box(x + 18 + (n % 2) * 48, top + 26 + Math.floor(n / 2) * 72, 32, 44, '#FFF7E3', 16) +
          pen(`M${x + 34 + (n % 2) * 48} ${top + 26 + Math.floor(n / 2) * 72}v44`, color, 3),
      ) +
      box(x + 8, 420, 102, 100, '#6B4E50', 4) +
      box(x + 16, 440, 86, 66, '#FFE3A6', 4) +
      many(5, (n) => path(`M${x + 2 + n * 23} 404h23v20q-11.5 12 -23 0z`, n % 2 ? '#fff' : '#FF7A6C'))
    )
  }
  const bike = group(
    `<g fill="none" stroke="#4A4560" stroke-width="5" stroke-linejoin="round" stroke-linecap="round"><circle r="25"/><circle cx="78" r="25"/><path d="M0 0L24 -38H60L78 0M24 -38L40 0H0M40 0L60 -38M18 -50H32M60 -38L56 -56H70"/></g>` +
      box(64, -62, 26, 18, '#E8B98A', 4) +
      oval(72, -66, 7, 7, '#FF8FA8') +
      oval(84, -67, 7, 7, '#FFD45E'),
    `translate(${t.between(60, 300)} 556)`,
  )
  return (
    sky('#A8DBF7', '#FFF1DC') +
    cloud(60, 50, 1.5) +
    cloud(300, 90, 1.1) +
    many(4, house) +
    box(0, 518, 480, 82, '#E3D6CC') +
    pen('M0 520H480', '#CDBDB2', 6) +
    tree(t.between(20, 70), 540, 1.7, '#7CC79B') +
    tree(t.between(400, 460), 545, 1.9, '#63B486') +
    bike
  )
}

const table = (wood: string, deep: string) =>
  `<defs>${shade('wood', wood, deep)}</defs>${box(0, 0, width, height, 'url(#wood)')}${many(5, (at) => pen(`M0 ${60 + at * 120}Q240 ${40 + at * 122} 480 ${66 + at * 120}`, '#fff', 2.5, 0.2))}`
const plate = (x: number, y: number, r: number) =>
  oval(x + 6, y + 12, r, r, '#6B3E26', 0.18) +
  oval(x, y, r, r, '#fff') +
  oval(x, y, r * 0.78, r * 0.78, '#F3F5F9')
const coffee = (x: number, y: number, r: number) =>
  plate(x, y, r * 1.45) +
  pen(`M${x + r * 0.9} ${y - 4}q${r * 0.7} 0 ${r * 0.6} ${r * 0.5}t-${r * 0.8} 0`, '#fff', 12) +
  oval(x, y, r, r, '#fff') +
  oval(x, y, r * 0.84, r * 0.84, '#B9794A') +
  path(
    `M${x} ${y + r * 0.5}C${x - r * 0.75} ${y} ${x - r * 0.45} ${y - r * 0.55} ${x} ${y - r * 0.15}C${x + r * 0.45} ${y - r * 0.55} ${x + r * 0.75} ${y} ${x} ${y + r * 0.5}Z`,
    '#FFF0DC',
  )
const leaf = (x: number, y: number, turn: number, s = 1) =>
  group(
    path('M0 0Q30 -30 76 0Q30 30 0 0Z', '#6DBD8E') + pen('M4 0H66', '#fff', 2, 0.5),
    `translate(${x} ${y}) rotate(${turn}) scale(${s})`,
  )

const cafe: Scene = (t) => {
  const [wood, deep] = t.pick([
    ['#F3D3AE', '#D9A676'],
    ['#E8EDF5', '#C9D3E3'],
    ['#F7DDD6', '#E8B5A9'],
  ] as const)
  const cake = (x: number, y: number) =>
    plate(x, y, 84) +
    path(`M${x - 50} ${y + 26}L${x + 50} ${y + 10}L${x - 20} ${y - 46}Z`, '#FFF3DC') +
    path(`M${x - 50} ${y + 26}L${x + 50} ${y + 10}V${y + 26}L${x - 50} ${y + 44}Z`, '#FF9DB0') +
    oval(x - 8, y - 10, 14, 13, '#F2384A') +
    oval(x - 12, y - 14, 4, 4, '#fff', 0.7)
  const croissant = (x: number, y: number) =>
    plate(x, y, 84) +
    pen(`M${x - 44} ${y + 18}Q${x} ${y - 58} ${x + 44} ${y + 18}`, '#E39B4A', 38) +
    pen(`M${x - 30} ${y - 20}l14 22M${x - 6} ${y - 38}l4 28M${x + 20} ${y - 32}l-8 26`, '#B96F2A', 5, 0.7)
  const book = group(
    box(-74, -52, 74, 104, '#fff', 5) +
      box(0, -52, 74, 104, '#FDF6EC', 5) +
      many(6, (at) => pen(`M-60 ${-34 + at * 14}H-14M14 ${-34 + at * 14}H60`, '#C9CFD8', 4)) +
      pen('M0 -52V52', '#D8CFC2', 3),
    `translate(${t.between(330, 370)} ${t.between(130, 170)}) rotate(${t.between(-18, 18)})`,
  )
  return (
    table(wood, deep) +
    leaf(10, 30, 30, 1.5) +
    leaf(-20, 90, 0, 1.5) +
    leaf(50, -6, 62, 1.4) +
    book +
    coffee(t.between(130, 170), t.between(250, 290), 66) +
    t.pick([cake, croissant])(t.between(310, 350), t.between(410, 450)) +
    pen('M70 470L150 540', '#C9B08A', 9) +
    oval(62, 462, 17, 12, '#C9B08A')
  )
}

const food: Scene = (t) => {
  const bowl = (x: number, y: number, r: number, rim: string, soup: string, inside: string) =>
    oval(x + 8, y + 16, r, r, '#4A2A1A', 0.2) +
    oval(x, y, r, r, rim) +
    oval(x, y, r * 0.88, r * 0.88, soup) +
    inside
  const noodles = bowl(
    240,
    300,
    176,
    '#E8574A',
    '#F7C98A',
    many(8, (at) =>
      pen(
        `M${120 + at * 10} ${330 + at * 9}Q${200 + at * 12} ${230 + at * 12} ${330 - at * 3} ${350 + at * 6}`,
        '#FFE9B0',
        9,
      ),
    ) +
      [
        [180, 240],
        [262, 214],
      ]
        .map(([x, y]) => oval(x!, y!, 44, 36, '#D98A6A') + oval(x!, y!, 30, 22, '#F2B49A'))
        .join('') +
      oval(330, 290, 42, 48, '#fff') +
      oval(330, 292, 22, 24, '#FFA92E') +
      many(12, () => oval(t.between(150, 320), t.between(320, 400), 7, 7, '#5DB37A')) +
      path('M130 270L96 170L176 196Z', '#2F5C46'),
  )
  const sushi =
    box(50, 130, 380, 360, '#3E3A4A', 22) +
    many(9, (at) => {
      const [x, y] = [120 + (at % 3) * 120, 200 + Math.floor(at / 3) * 110]
      const top = ['#FF8A6C', '#FFC0A8', '#FF5C5C', '#FFD45E'][(at + Math.floor(t.between(0, 4))) % 4]!
      return at % 2
        ? oval(x, y, 40, 40, '#22302B') + oval(x, y, 31, 31, '#fff') + oval(x, y, 14, 14, top)
        : box(x - 44, y - 22, 88, 50, '#fff', 20) +
            box(x - 48, y - 30, 96, 40, top, 18) +
            pen(`M${x - 26} ${y - 24}l10 26M${x} ${y - 24}l10 26`, '#fff', 4, 0.6)
    })
  const hotpot = bowl(
    240,
    300,
    184,
    '#C9CFD8',
    '#F2604A',
    path('M240 138A162 162 0 0 1 240 462Q200 390 240 300T240 138Z', '#FFF0D6') +
      many(16, () =>
        oval(
          t.between(110, 370),
          t.between(190, 410),
          t.between(10, 22),
          t.between(10, 20),
          t.pick(['#FF9C85', '#6DBD8E', '#FFD98A', '#fff', '#D98A6A']),
          0.95,
        ),
      ) +
      pen('M240 138Q280 220 240 300T240 462', '#C9CFD8', 9),
  )
  const fruit =
    plate(240, 300, 180) +
    many(20, (at) => {
      const turn = at * 2.4
      const far = 20 + at * 5.6
      return (
        oval(
          240 + Math.cos(turn) * far,
          300 + Math.sin(turn) * far,
          27,
          27,
          ['#FF5C5C', '#FFB53D', '#8FCF6A', '#7E6BD9', '#FF8FB8'][at % 5]!,
        ) + oval(232 + Math.cos(turn) * far, 292 + Math.sin(turn) * far, 7, 7, '#fff', 0.6)
      )
    })
  return (
    table(
      ...t.pick([
        ['#F3D9B8', '#DDB07F'],
        ['#DCE8E4', '#B5CEC6'],
        ['#FBE3D8', '#F0BFA8'],
      ] as [string, string][]),
    ) +
    t.pick([noodles, sushi, hotpot, fruit]) +
    pen('M420 90L452 520M446 84L470 516', '#8A5A3C', 9) +
    leaf(0, 580, -30, 1.2)
  )
}

const pet: Scene = (t, sway) => {
  const cat = t.chance(0.5)
  const [fur, deep, belly] = t.pick([
    ['#F7B267', '#E08E3E', '#FFF0DC'],
    ['#9AA3B5', '#757F94', '#F1F4FA'],
    ['#FFF4E6', '#E8D3BC', '#fff'],
    ['#5A5060', '#433A49', '#F3ECF5'],
    ['#D99A6C', '#B87647', '#FFEBD6'],
  ] as const)
  const ears = cat
    ? path('M-92 -40L-86 -138L-22 -94ZM92 -40L86 -138L22 -94Z', fur) +
      path('M-78 -62L-74 -112L-40 -88ZM78 -62L74 -112L40 -88Z', '#FFB7B0')
    : path(
        'M-70 -86C-134 -100 -138 10 -104 34C-84 20 -84 -30 -58 -60ZM70 -86C134 -100 138 10 104 34C84 20 84 -30 58 -60Z',
        deep,
      )
  const eye = (x: number) =>
    oval(x, -8, 15, 17, '#3A2A2A') + oval(x + 5, -14, 5.5, 6, '#fff') + oval(x - 5, 0, 3, 3, '#fff', 0.8)
  const headShape = path(
    'M-100 -10C-100 -80 -56 -104 0 -104S100 -80 100 -10C100 50 52 78 0 78S-100 50 -100 -10Z',
    fur,
  )
  const muzzle =
    oval(0, 34, cat ? 42 : 50, cat ? 30 : 38, belly) +
    path('M-11 16Q0 10 11 16Q8 27 0 29Q-8 27 -11 16Z', cat ? '#FF8A8A' : '#3A2A2A') +
    pen('M0 30V38Q-10 50 -22 42M0 38Q10 50 22 42', '#5A3A3A', 4) +
    (cat
      ? pen('M-62 24L-112 14M-62 36L-110 42M62 24L112 14M62 36L110 42', '#fff', 3, 0.8)
      : path('M-10 48Q0 52 10 48V60Q0 74 -10 60Z', '#FF7A8A'))
  const stripes = cat
    ? pen('M-20 -96L-16 -66M0 -100V-66M20 -96L16 -66', deep, 9)
    : oval(0, -72, 17, 32, belly, 0.9)
  const body =
    path('M-92 300C-110 150 -74 60 0 60S110 150 92 300Z', fur) +
    path('M-46 300C-54 190 -34 110 0 110S54 190 46 300Z', belly) +
    oval(-44, 290, 36, 24, fur) +
    oval(44, 290, 36, 24, fur) +
    pen('M-52 296v-12M-38 296v-12M38 296v-12M52 296v-12', deep, 4)
  const collar =
    pen('M-58 74Q0 104 58 74', t.pick(['#FF5B4D', '#4D94FF', '#22BE93']), 15) + oval(0, 96, 13, 13, '#FFD45E')
  const tail = pen(cat ? 'M84 270C170 270 170 170 130 150' : 'M84 250C140 250 150 200 140 176', deep, 27)
  const [top, low] = t.pick([
    ['#FFE0D6', '#FFC1AE'],
    ['#D9EDFF', '#A9D0F5'],
    ['#E4F5DE', '#B4DDB0'],
    ['#EFE6FF', '#CDBBF5'],
  ] as const)
  return (
    sky(top, low) +
    sun(90, 90, 40) +
    box(0, 500, 480, 100, '#fff', 0, 0.5) +
    oval(240, 556, 170, 22, '#5A3A3A', 0.14) +
    group(
      group(tail, `rotate(${9 * sway} 84 260)`) +
        body +
        group(
          ears +
            headShape +
            stripes +
            eye(-42) +
            eye(42) +
            oval(-68, 22, 15, 9, '#FF8A8A', 0.4) +
            oval(68, 22, 15, 9, '#FF8A8A', 0.4) +
            muzzle,
          `rotate(${-4 * sway} 0 78)`,
        ) +
        collar,
      `translate(240 250) rotate(${t.between(-3, 3)} 0 200)`,
    ) +
    oval(400, 540, 25, 25, '#FF7A6C') +
    pen('M380 528Q400 545 420 528', '#fff', 4)
  )
}

const sport: Scene = (t) => {
  const skin = '#FBD2B4'
  const shirt = t.pick(['#FF6B57', '#4D94FF', '#FFB52B', '#8B6CFF'])
  const runner = group(
    pen('M6 -30L-34 8L-76 -2M6 -30L34 22L16 74', '#37405E', 24) +
      pen('M-76 -2L-88 -16M16 74L40 80', '#fff', 17) +
      pen('M10 -112L40 -76L74 -92M4 -110L-34 -94L-40 -60', skin, 15) +
      path('M-16 -126Q12 -140 30 -120L22 -28Q4 -20 -14 -30Z', shirt) +
      oval(24, -158, 25, 27, skin) +
      path('M-2 -152C-8 -190 44 -200 50 -164C34 -172 18 -170 12 -158Q8 -148 -2 -152Z', '#3A2A2A') +
      path('M0 -160Q-34 -170 -44 -146Q-22 -146 -4 -150Z', '#3A2A2A'),
    'translate(236 430) scale(1.35)',
  )
  const track =
    box(0, 430, 480, 170, '#E8705A') + many(4, (at) => pen(`M0 ${452 + at * 40}H480`, '#fff', 5, 0.85))
  const ball = t.chance(0.5)
  const court =
    box(0, 380, 480, 220, '#F2A65C') +
    pen('M0 384H480M240 384V600M150 600A90 70 0 0 1 330 600', '#fff', 6) +
    pen('M240 60V150', '#7B8494', 14) +
    box(160, 90, 160, 110, '#fff', 8) +
    `<rect x="206" y="130" width="68" height="48" fill="none" stroke="#FF5B4D" stroke-width="6"/>` +
    pen('M202 204H278', '#FF5B4D', 9) +
    pen(
      'M208 208L222 262M226 208L234 262M254 208L246 262M272 208L258 262M214 230H266M220 250H260',
      '#fff',
      4,
    ) +
    oval(330, 470, 62, 62, '#FF8A3D') +
    pen('M268 470H392M330 408V532M288 424Q330 470 288 516M372 424Q330 470 372 516', '#8A3F14', 5)
  const scene = sky('#9BD4F7', '#FFF3E0') + sun(380, 90) + cloud(40, 70, 1.5)
  return ball
    ? scene + many(6, (at) => tree(at * 92 + 10, 390, 1.6, at % 2 ? '#7CC79B' : '#63B486')) + court
    : scene +
        hill(t, 360, '#A5DCC2') +
        many(6, (at) => tree(at * 92 + 10, 436, 1.5, at % 2 ? '#7CC79B' : '#63B486')) +
        track +
        oval(230, 548, 110, 11, '#5A2A20', 0.2) +
        runner
}

const scenes = { landscape, cafe, sport, pet, food, street, sea, night }

export type PhotoKind = keyof typeof scenes
export const photoKinds = Object.keys(scenes) as PhotoKind[]

/**
 * A painted "photo" from a person's day, 480 by 600, as the text of an SVG. `at` is a moment of a film, from 0 to 1.
 */
export function photo(seed: string | number, kind?: PhotoKind, at = 0): string {
  const traits = new Traits(seed)
  const chosen = kind ?? traits.pick(photoKinds)
  return image(width, height, scenes[chosen](traits, Math.sin(2 * Math.PI * at)))
}
