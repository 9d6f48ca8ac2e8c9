import { brand, color, heart, noloBrand } from '../style.mjs'
import { lit, noloTabs, rest, tabs } from '../tabs.mjs'
import { animation, box, circle, glyphPath, layer, shape } from './lottie.mjs'

const dir = 'assets/json/'
const center = [50, 48]

/** A heart of the given size at a point; size and point may change with the time. */
const oneHeart = (fill, { size, at, ...motion }) => {
  const zoom = (factor) => (size / 100) * factor
  const scale = Array.isArray(motion.scale)
    ? motion.scale.map(([t, s, ease]) => [t, zoom(s), ease])
    : zoom(motion.scale ?? 100)
  return layer([shape(heart, { fill, across: [20, 10, 80, 90] })], { anchor: center, at, ...motion, scale })
}

/** The steps of a shape that pops up: it grows out of nothing, passes its size and settles. */
const pop = (start, peak = 116) => [
  [start, 0, 'out'],
  [start + 6, peak],
  [start + 10, 94],
  [start + 14, 100],
]

/** The icon of a tab. At rest it is a grey outline; when it plays, the coloured icon pops up out of the outline. */
const tab = ({ body, detail }, colors) =>
  animation(30, 30, 24, [
    layer(
      [
        shape(detail, { stroke: '#FFFFFF', width: 2.2 }),
        shape(body, { fill: colors, across: [6, 4, 24, 26] }),
      ],
      {
        anchor: [15, 15],
        scale: [
          [1, 0, 'out'],
          [7, 114],
          [12, 95],
          [17, 100],
        ],
        opacity: [
          [0, 0, 'hold'],
          [1, 100],
        ],
      },
    ),
    ...[
      [6, 5],
      [25, 6],
      [15, 1.5],
    ].map(([x, y], at) =>
      layer([shape(circle(0, 0, 1.3), { fill: ['#FFC53D', '#8B6CFF', '#FF4DA6'][at] })], {
        at: [
          [6, [15, 12], 'out'],
          [16, [x, y]],
        ],
        opacity: [
          [5, 0, 'hold'],
          [6, 100],
          [18, 0],
        ],
      }),
    ),
    layer([shape(detail, { stroke: rest, width: 2 }), shape(body, { stroke: rest, width: 2 })], {
      anchor: [15, 15],
      opacity: [
        [1, 100],
        [5, 0],
      ],
    }),
  ])

/**
 * The animation of a small button beside a text, usually 24 wide and 50 high. Its sign stands in the lower half, and
 * hearts rise from there over the button's edge.
 */
function talk(
  name,
  paint,
  { hearts = [color.pink, brand.full, '#FFB53D'], width = 24, height = 50, wave = false } = {},
) {
  const unit = width / 24
  const rising = hearts.map((fill, at) => {
    const start = 8 + at * 9
    const x = width / 2 + [-4, 5, 0][at] * unit
    return oneHeart(fill, {
      size: (6.5 + at) * unit,
      at: [
        [start, [width / 2, height - 20 * unit], 'out'],
        [start + 26, [x, 6 * unit + at * 3]],
      ],
      opacity: [
        [0, 0, 'hold'],
        [start, 0],
        [start + 5, 100],
        [start + 16, 100],
        [start + 26, 0],
      ],
      scale: [
        [start, 30],
        [start + 10, 110],
        [start + 26, 80],
      ],
    })
  })
  const turn = wave
    ? [
        [0, 0],
        [5, -16],
        [10, 14],
        [15, -14],
        [20, 10],
        [25, 0],
        [59, 0],
      ]
    : [
        [0, 0],
        [5, -9],
        [11, 9],
        [16, -5],
        [21, 0],
        [59, 0],
      ]
  const size = 19 * unit
  const sign = layer([shape(glyphPath(name), { stroke: paint, width: 2.2 })], {
    anchor: [12, 22],
    at: [width / 2, height - 2.5 * unit],
    scale: (size / 24) * 100,
    turn,
  })
  return animation(width, height, 60, [...rising, sign])
}

/** The heart of a like: empty at rest and full at the end, with a burst in between. */
const like = animation(80, 80, 30, [
  oneHeart(['#FF8FA3', '#FF3355'], {
    size: 24,
    at: [40, 40],
    opacity: [
      [0, 0, 'hold'],
      [2, 100],
    ],
    scale: [
      [2, 20, 'out'],
      [9, 135],
      [14, 90],
      [19, 105],
      [23, 100],
    ],
  }),
  ...Array.from({ length: 8 }, (_, at) => {
    const angle = (at / 8) * Math.PI * 2
    const reach = at % 2 ? 27 : 21
    return layer(
      [
        shape(circle(0, 0, at % 2 ? 1.8 : 2.4), {
          fill: ['#FF4DA6', '#FFC53D', '#8B6CFF', '#FF8A5C'][at % 4],
        }),
      ],
      {
        at: [
          [6, [40 + Math.cos(angle) * 10, 40 + Math.sin(angle) * 10], 'out'],
          [20, [40 + Math.cos(angle) * reach, 40 + Math.sin(angle) * reach]],
        ],
        opacity: [
          [5, 0, 'hold'],
          [6, 100],
          [14, 100],
          [22, 0],
        ],
      },
    )
  }),
  layer([shape(circle(0, 0, 16), { stroke: '#FF8FA3', width: 2 })], {
    at: [40, 40],
    scale: [
      [4, 20, 'out'],
      [15, 110],
    ],
    opacity: [
      [3, 0, 'hold'],
      [4, 90],
      [15, 0],
    ],
  }),
  layer([shape(heart, { stroke: '#999999', width: 8 })], {
    anchor: center,
    at: [40, 40],
    scale: 20,
    opacity: [
      [0, 100],
      [3, 0],
    ],
  }),
])

/** Bars that dance like a voice. */
const voice = (width, height, paint) => {
  const count = 9
  const gap = width / count
  return animation(
    width,
    height,
    30,
    Array.from({ length: count }, (_, at) => {
      const swing = (phase) => 25 + 70 * Math.abs(Math.sin(at * 1.7 + phase))
      const steps = [0, 6, 12, 18, 24].map((t, k) => [t, [100, swing(k * 1.3)]])
      return layer([shape(box(-0.9, -height / 2, 1.8, height, 0.9), { fill: paint })], {
        at: [gap * (at + 0.5), height / 2],
        scale: [...steps, [30, steps[0][1]]],
      })
    }),
  )
}

const ripple = (at, r, paint, start, frames = 60) =>
  layer([shape(circle(0, 0, r), { stroke: paint, width: 1.5 })], {
    at,
    scale: [
      [start, 55, 'out'],
      [start + 28, 100],
    ],
    opacity: [
      [0, 0, 'hold'],
      [start, 70],
      [Math.min(start + 28, frames), 0],
    ],
  })

const ringing = (name, fill) =>
  animation(60, 60, 60, [
    layer([shape(glyphPath(name), { stroke: '#FFFFFF', width: 1.8, ...(fill && { fill: '#FFFFFF' }) })], {
      anchor: [12, 12],
      at: [30, 30],
      scale: [
        [0, 125],
        [5, 135],
        [25, 135],
        [32, 125],
        [60, 125],
      ],
      turn: [
        [0, 0],
        [3, -14],
        [7, 14],
        [11, -14],
        [15, 14],
        [19, -10],
        [23, 8],
        [27, 0],
        [60, 0],
      ],
    }),
    ripple([30, 30], 28, '#FFFFFF', 4),
    ripple([30, 30], 28, '#FFFFFF', 18),
  ])

/** A parcel that hops and lets its lid jump. */
const parcel = (size) => {
  const unit = size / 60
  const jump = [
    [0, 0],
    [10, -7],
    [18, 0],
    [22, -2],
    [26, 0],
    [60, 0],
  ]
  const bottom = layer(
    [
      shape('M27 32H33V50H27Z', { fill: '#FFE08A' }),
      shape(box(14, 32, 32, 19, 4), { fill: ['#FF8FA3', '#FF4D7F'], across: [14, 30, 46, 52] }),
    ],
    {
      anchor: [30, 51],
      at: [30 * unit, 53 * unit],
      scale: [
        [0, 100],
        [5, [108, 90]],
        [10, [96, 106]],
        [18, [104, 96]],
        [26, 100],
        [60, 100],
      ].map(([t, s]) => [
        t,
        [s, s]
          .flat()
          .slice(0, 2)
          .map((v) => v * unit),
      ]),
    },
  )
  const lid = layer(
    [
      shape('M30 24C24 24 19 21 20 16S29 13 30 24C31 13 39 11 40 16S36 24 30 24Z', {
        fill: '#FFC53D',
        stroke: '#FFAE1F',
        width: 1.5,
      }),
      shape('M27 23H33V32H27Z', { fill: '#FFE08A' }),
      shape(box(11, 23, 38, 10, 4), { fill: ['#FF9DB0', '#FF5C88'], across: [11, 22, 49, 34] }),
    ],
    {
      anchor: [30, 33],
      at: jump.map(([t, y]) => [t, [30 * unit, (34 + y) * unit]]),
      turn: [
        [0, 0],
        [10, -8],
        [18, 3],
        [26, 0],
        [60, 0],
      ],
      scale: 100 * unit,
    },
  )
  const sparks = [
    [14, 12, '#8B6CFF'],
    [47, 10, '#FFC53D'],
    [30, 4, '#FF4DA6'],
  ].map(([x, y, fill], at) =>
    oneHeart(fill, {
      size: 8 * unit,
      at: [
        [8, [30 * unit, 28 * unit], 'out'],
        [24 + at * 3, [x * unit, y * unit]],
      ],
      opacity: [
        [0, 0, 'hold'],
        [8, 0],
        [11, 100],
        [20, 100],
        [30, 0],
      ],
    }),
  )
  return animation(size, size, 60, [...sparks, lid, bottom])
}

/** The entry that floats over the home page: a pill with a pulsing sign, and two people who are drawn to each other. */
function floatingEntry(colors, sign) {
  const face = (x, skin, hair, move) =>
    layer(
      [
        shape(`M${x - 4} 29Q${x} 32.5 ${x + 4} 29`, { stroke: '#5A2320', width: 1.4 }),
        shape(`${circle(x - 3.5, 25.5, 1.1)}${circle(x + 3.5, 25.5, 1.1)}`, { fill: '#5A2320' }),
        shape(
          `M${x - 9.5} 24C${x - 9} 13 ${x + 9} 13 ${x + 9.5} 24C${x + 4} 23 ${x} 21 ${x - 2} 18C${x - 3} 21 ${x - 6} 23 ${x - 9.5} 24Z`,
          { fill: hair },
        ),
        shape(circle(x, 26, 9), { fill: skin }),
        shape(circle(x, 26, 12.5), { fill: '#FFFFFF' }),
      ],
      {
        anchor: [x, 27],
        at: [
          [0, [x, 27]],
          [20, [x + move, 27]],
          [40, [x, 27]],
          [60, [x, 27]],
        ],
      },
    )
  return animation(141, 54, 60, [
    layer(
      [shape(glyphPath(sign), { stroke: '#FFFFFF', width: 2, ...(sign === 'heart' && { fill: '#FFFFFF' }) })],
      {
        anchor: [12, 12],
        at: [71, 27],
        scale: [
          [0, 80],
          [10, 105],
          [18, 80],
          [28, 100],
          [36, 80],
          [60, 80],
        ],
      },
    ),
    face(35, '#FFDCC4', '#4A3A3A', 5),
    face(107, '#FFE3D0', '#8A4B3D', -5),
    ripple([71, 27], 22, '#FFFFFF', 6),
    ripple([71, 27], 22, '#FFFFFF', 20),
    layer([shape(box(2, 4, 137, 46, 23), { fill: colors, across: [2, 4, 139, 50] })]),
  ])
}

/** The pill behind the intimacy level, through which light runs without end. */
const gauge = animation(60, 24, 90, [
  layer([shape('M0 -4L10 -4L2 28L-8 28Z', { fill: '#FFFFFF', opacity: 28 })], {
    at: [
      [0, [12, 0], 'even'],
      [60, [46, 0]],
      [90, [46, 0]],
    ],
    opacity: [
      [0, 0],
      [14, 100],
      [44, 100],
      [58, 0],
      [90, 0],
    ],
  }),
  ...[
    [12, 8],
    [30, 16],
    [46, 7],
  ].map(([x, y], at) =>
    layer([shape(circle(0, 0, 1), { fill: '#FFFFFF' })], {
      at: [x, y],
      opacity: [
        [0, 10],
        [20 + at * 12, 80],
        [90, 10],
      ],
    }),
  ),
  layer([shape(box(0, 0, 60, 24, 12), { fill: ['#FF6B9D', '#FF8E53'], across: [0, 0, 60, 24] })]),
])

/** How close two people are: one to five hearts, the last one beating. */
const closeness = (level) =>
  animation(
    60,
    24,
    45,
    Array.from({ length: 5 }, (_, at) => {
      const spot = { at: [10 + at * 10, 12], size: 9 }
      if (at >= level) return oneHeart('#FFFFFF', { ...spot, opacity: 35 })
      const beat =
        at === level - 1
          ? [
              [0, 100],
              [8, 135],
              [14, 100],
              [20, 120],
              [28, 100],
              [45, 100],
            ]
          : [
              [0, 100],
              [10 + at * 3, 100],
              [14 + at * 3, 112],
              [20 + at * 3, 100],
              [45, 100],
            ]
      return oneHeart('#FFFFFF', { ...spot, scale: beat })
    }),
  )

/** Hearts and rays behind the news of a new level, at the top of the page for its first five seconds. */
const levelUp = animation(750, 320, 150, [
  ...Array.from({ length: 22 }, (_, at) => {
    const x = 30 + ((at * 137) % 690)
    const start = (at * 7) % 60
    return oneHeart(['#FFFFFF', '#FFD45E', '#FF8FB8', '#C9B8FF'][at % 4], {
      size: 14 + (at % 4) * 6,
      at: [
        [start, [x, 340], 'out'],
        [start + 85, [x + (at % 2 ? 40 : -40), 20 + (at % 5) * 18]],
      ],
      opacity: [
        [0, 0, 'hold'],
        [start, 0],
        [start + 10, 90],
        [start + 60, 90],
        [start + 85, 0],
      ],
      turn: [
        [start, at % 2 ? -30 : 30],
        [start + 85, at % 2 ? 30 : -30],
      ],
    })
  }),
  ...[0, 1].map((at) =>
    layer(
      [
        shape(
          Array.from({ length: 12 }, (_, k) => {
            const [a, b] = [(k / 12) * 6.283, (k / 12) * 6.283 + 0.2]
            return `M0 0L${Math.cos(a) * 430} ${Math.sin(a) * 430}L${Math.cos(b) * 430} ${Math.sin(b) * 430}Z`
          }).join(''),
          { fill: '#FFFFFF', opacity: 14 },
        ),
      ],
      {
        at: [375, 178],
        turn: [
          [0, at * 15, 'even'],
          [150, at * 15 + (at ? -40 : 40)],
        ],
        scale: [
          [0, 20, 'out'],
          [14, 100],
          [150, 105],
        ],
      },
    ),
  ),
  layer(
    [shape(box(0, 0, 750, 320), { fill: ['#FF6B9D', '#FF8E53'], across: [0, 0, 750, 320], opacity: 92 })],
    {
      opacity: [
        [0, 0],
        [8, 100],
      ],
    },
  ),
])

const levelUpHeart = animation(77, 75, 150, [
  ...Array.from({ length: 6 }, (_, at) => {
    const angle = (at / 6) * 6.283 + 0.3
    return layer([shape(circle(0, 0, 2.2), { fill: ['#FFD45E', '#FFFFFF'][at % 2] })], {
      at: [
        [10, [38.5, 38], 'out'],
        [28, [38.5 + Math.cos(angle) * 35, 38 + Math.sin(angle) * 34]],
      ],
      opacity: [
        [0, 0, 'hold'],
        [10, 100],
        [22, 100],
        [32, 0],
      ],
    })
  }),
  layer([shape('M34 42C28 37 25 34 25 30', { stroke: '#FFFFFF', width: 3, opacity: 70 })], {
    anchor: [38, 38],
    at: [37, 39],
    scale: pop(4),
    opacity: [
      [0, 0, 'hold'],
      [4, 100],
    ],
  }),
  oneHeart(['#FF8FB8', '#FF2E63'], {
    size: 52,
    at: [38.5, 39],
    scale: [...pop(2, 125), [40, 100], [48, 112], [56, 100], [80, 100], [88, 112], [96, 100], [150, 100]],
  }),
  oneHeart('#FFFFFF', { size: 62, at: [38.5, 39], scale: pop(0, 120) }),
])

/** Hearts that fill the whole page and fly off; the animation plays once. */
const heartShower = animation(
  375,
  812,
  75,
  Array.from({ length: 34 }, (_, at) => {
    const start = (at * 5) % 28
    const x = 187 + Math.sin(at * 2.4) * 170
    const size = 16 + ((at * 11) % 34)
    return oneHeart(
      [['#FF8FB8', '#FF4D8D'], noloBrand.tone, ['#C9B8FF', '#8B6CFF'], ['#FFE08A', '#FFB53D']][at % 4],
      {
        size,
        at: [
          [start, [187 + Math.sin(at) * 40, 780], 'out'],
          [start + 46, [x, 60 + ((at * 83) % 480)]],
        ],
        opacity: [
          [0, 0, 'hold'],
          [start, 100],
          [start + 30, 100],
          [start + 46, 0],
        ],
        turn: [
          [start, 0],
          [start + 46, at % 2 ? 35 : -35],
        ],
        scale: [
          [start, 30, 'out'],
          [start + 12, 110],
          [start + 46, 90],
        ],
      },
    )
  }),
)

/** The burst behind the count of a combo of gifts: more rings and sparks for a higher tier. */
function burst(size, tier) {
  const middle = [size / 2, size / 2]
  const paint = ['#FFC53D', '#FF8A5C', '#FF4DA6', '#8B6CFF'][tier - 2]
  const count = 8 + tier * 3
  return animation(size, size, 30, [
    ...Array.from({ length: count }, (_, at) => {
      const angle = (at / count) * 6.283
      const reach = size * (at % 2 ? 0.46 : 0.36)
      const to = [middle[0] + Math.cos(angle) * reach, middle[1] + Math.sin(angle) * reach]
      const motion = {
        at: [
          [2, middle, 'out'],
          [22, to],
        ],
        opacity: [
          [0, 0, 'hold'],
          [2, 100],
          [16, 100],
          [28, 0],
        ],
      }
      if (at % 3 === 0) return oneHeart(paint, { size: size * 0.08, ...motion })
      return layer(
        [shape(circle(0, 0, size * 0.015 + 0.8), { fill: ['#FFE08A', '#FFFFFF'][at % 2] })],
        motion,
      )
    }),
    ...Array.from({ length: tier - 1 }, (_, at) =>
      layer([shape(circle(0, 0, size * 0.42), { stroke: paint, width: 3 })], {
        at: middle,
        scale: [
          [at * 3, 10, 'out'],
          [at * 3 + 16, 100],
        ],
        opacity: [
          [0, 0, 'hold'],
          [at * 3, 90],
          [at * 3 + 16, 0],
        ],
      }),
    ),
  ])
}

const talkButtons = {
  'ani_eld_hello.json': talk('hand', brand.full, { wave: true }),
  'ani_eld_hello_click_02.json': talk('message-circle-heart', '#FF4DA6'),
  'ani_eld_hello_click_03.json': talk('message-circle-heart', '#7F7FFE', {
    hearts: ['#8B6CFF', '#FF8FB8', '#B7A0FF'],
  }),
  'ani_call_chat_home.json': talk('message-circle-heart', '#FFFFFF', {
    width: 48,
    height: 100,
    hearts: ['#FFFFFF', '#FFD1E3', '#FFE08A'],
  }),
  'ani_call_strike_up_home.json': talk('hand', '#FFFFFF', {
    width: 48,
    height: 100,
    hearts: ['#FFFFFF', '#FFD1E3', '#FFE08A'],
    wave: true,
  }),
  'ani_dynamic_zan.json': like,
}

const tabIcons = (signs, colors) =>
  Object.fromEntries(Object.entries(signs).map(([name, parts]) => [`${name}.json`, tab(parts, colors)]))

const common = {
  ...tabIcons(tabs, lit),
  ...talkButtons,
  'ani_call_gift.json': parcel(60),
  'ani_chat_gift.json': parcel(32),
  'ani_call_video_big.json': ringing('video', true),
  'ani_call_voice_big.json': ringing('phone', true),
  'ani_home_matchmaker.json': floatingEntry(['#FF8FB8', '#FF4D6D'], 'heart'),
  'ani_home_video_match.json': floatingEntry(['#B7A0FF', '#7F6BFF'], 'video'),
  'bg_intimate_private.json': gauge,
  'intimate_level_up.json': levelUp,
  'intimate_level_up_heart.json': levelUpHeart,
  ...Object.fromEntries(
    [1, 2, 3, 4, 5].map((level) => [`level_intimate_private_${level}.json`, closeness(level)]),
  ),
  ...Object.fromEntries(
    [
      [2, 105],
      [3, 140],
      [4, 230],
      [5, 250],
    ].map(([tier, size]) => [`ani_gift_effect_${tier}.json`, burst(size, tier)]),
  ),
}

const nolo = {
  ...tabIcons(noloTabs, noloBrand.tone),
  ...talkButtons,
  'ani_eld_hello.json': talk('hand', '#FF3333', { wave: true }),
  'ani_eld_hello_click_02.json': talk('message-circle-heart', '#FF3333'),
  'ani_eld_hello_click_03.json': talk('message-circle-heart', '#A64DFF', {
    hearts: ['#A64DFF', '#FF8FB8', '#D3A6FF'],
  }),
  'heart_home_page.json': heartShower,
  'voice_home_page_playing.json': voice(34, 10, '#FFFFFF'),
}

export const animations = {
  ...Object.fromEntries(Object.entries(common).map(([name, made]) => [dir + name, made])),
  ...Object.fromEntries(
    Object.entries(nolo).map(([name, made]) => [`packages/brand_nolo/${dir}${name}`, made]),
  ),
}
