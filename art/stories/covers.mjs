import { blur, glow, gradient, picture, sparkle, word } from '../style.mjs'

const SIZE = 300
const cover = (...parts) => picture(SIZE, SIZE, parts.join(''), { scale: 2 })
const ground = (colors, angle = 90) =>
  `<defs>${gradient('ground', colors, angle)}</defs><rect width="300" height="300" fill="url(#ground)"/>`
const shape = (d, fill, more = '') => `<path d="${d}" fill="${fill}" ${more}/>`
const line = (d, stroke, width = 4, more = '') =>
  `<path d="${d}" fill="none" stroke="${stroke}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`
const oval = (x, y, rx, ry, fill, more = '') =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}" ${more}/>`
const box = (x, y, width, height, fill, r = 0, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${r}" fill="${fill}" ${more}/>`
const at = (x, y, body, more = '') => `<g transform="translate(${x} ${y}) ${more}">${body}</g>`
const many = (count, draw) => Array.from({ length: count }, (_, i) => draw(i)).join('')

/** Stars that seem to be spread by chance, but are the same each time. */
const stars = (count, height, fill = '#fff') =>
  many(count, (i) => {
    const [x, y] = [(i * 137.5 + 20) % 300, (i * i * 31 + i * 47 + 12) % height]
    return i % 6 === 0
      ? sparkle(x, y, 5, fill, 0.9)
      : oval(x, y, 0.8 + (i % 3) * 0.5, 0.8 + (i % 3) * 0.5, fill, `opacity="${0.4 + (i % 4) * 0.15}"`)
  })
const steam = (x, y, stroke = '#fff', opacity = 0.6) =>
  line(`M${x} ${y}q-8 -12 0 -24t0 -24`, stroke, 4, `opacity="${opacity}"`)
const rain = (count, stroke) =>
  many(count, (i) => {
    const [x, y] = [(i * 83) % 320, (i * 131) % 300]
    return line(`M${x} ${y}l-5 16`, stroke, 2, 'opacity=".45"')
  })
/** The windows of a house; every third is dark. */
const windows = (x, y, columns, rows, lit, dark, step = 16) =>
  many(columns * rows, (i) => {
    const [column, row] = [i % columns, Math.floor(i / columns)]
    return box(x + column * step, y + row * (step + 4), 8, 11, (column * 2 + row) % 3 ? lit : dark, 2)
  })

const hedgehog =
  shape('M2 58C-6 30 14 2 46 2C76 2 94 26 92 56L86 62H10Z', '#6B4A3C') +
  many(13, (i) => {
    const turn = ((i * 14 + 186) * Math.PI) / 180
    const [x, y] = [46 + 40 * Math.cos(turn), 50 + 46 * Math.sin(turn)]
    return line(`M${x} ${y}l${13 * Math.cos(turn)} ${13 * Math.sin(turn)}`, '#6B4A3C', 7)
  }) +
  shape('M50 62C48 36 64 26 82 30C98 34 112 48 116 56C112 64 96 66 84 66H54Z', '#F2D2B0') +
  oval(116, 55, 6, 5, '#3A2420') +
  oval(90, 45, 4, 5, '#3A2420') +
  oval(91.5, 43, 1.5, 1.5, '#fff') +
  oval(82, 56, 6, 3.5, '#F59B8B', 'opacity=".6"') +
  oval(30, 66, 10, 5, '#F2D2B0') +
  oval(72, 67, 10, 5, '#F2D2B0')
const lantern =
  line('M0 0V-22', '#8A5A3C', 4) +
  box(-11, 0, 22, 26, '#FFD66B', 9) +
  box(-7, -4, 14, 5, '#B5533C', 2) +
  box(-7, 25, 14, 5, '#B5533C', 2)

const cat =
  shape('M14 92C0 64 12 34 40 34C68 34 78 64 68 92Z', '#F2994A') +
  line('M66 84C92 86 96 62 84 50', '#F2994A', 11) +
  shape('M10 30L12 0L28 14H48L66 0L68 30C68 48 54 56 39 56S10 48 10 30Z', '#F7A95B') +
  line('M33 14V22M39 13V23M45 14V22', '#D9772B', 3) +
  oval(27, 31, 4.5, 5.5, '#33231C') +
  oval(51, 31, 4.5, 5.5, '#33231C') +
  oval(28.5, 29, 1.5, 1.8, '#fff') +
  oval(52.5, 29, 1.5, 1.8, '#fff') +
  shape('M36 39H42L39 42Z', '#D9606B') +
  oval(28, 90, 9, 5, '#FFD9AE') +
  oval(50, 90, 9, 5, '#FFD9AE')
const key = (fill) =>
  `<circle cx="0" cy="0" r="7" fill="none" stroke="${fill}" stroke-width="4"/>` +
  line('M7 0H26M20 0V6M26 0V7', fill, 4)

const umbrella = (fill, shade) =>
  line('M0 0V74C0 86 16 86 16 76', '#5B4636', 5) +
  shape(
    'M-62 2C-58 -38 -30 -56 0 -56S58 -38 62 2C50 -8 36 -8 22 2C14 -8 -14 -8 -22 2C-36 -8 -50 -8 -62 2Z',
    fill,
  ) +
  shape('M-22 2C-20 -26 -10 -48 0 -56C10 -48 20 -26 22 2C14 -8 -14 -8 -22 2Z', shade) +
  line('M0 -56V-64', '#5B4636', 4)

const bowl = (fill, shade) =>
  oval(0, 0, 52, 14, '#FFF7EC') +
  oval(0, 1, 45, 10, '#E9A95B') +
  line('M-34 0C-20 -8 -14 8 0 0S22 -8 34 1', '#FFE6A8', 5) +
  line('M-26 4C-12 -2 -4 9 10 4', '#FFE6A8', 5) +
  oval(16, -2, 9, 4, '#B4543A') +
  oval(-14, -3, 5, 3, '#5BB36B') +
  oval(-4, 5, 4, 2.5, '#5BB36B') +
  shape('M-52 2C-50 34 -30 48 0 48S50 34 52 2C40 18 -40 18 -52 2Z', fill) +
  line('M-44 22C-24 34 24 34 44 22', shade, 5)

export const covers = {
  101: cover(
    ground(['#191A4B', '#3F3A8C', '#7A62B8']),
    stars(46, 190),
    shape('M0 214C60 178 120 196 180 208S270 190 300 204V300H0Z', '#2B2F6B'),
    shape('M0 246C70 222 150 236 300 232V300H0Z', '#1E2350'),
    glow(226, 186, 74, '#FFD66B', 0.75),
    at(84, 176, hedgehog),
    line('M190 222C204 214 214 196 226 172', '#8A5A3C', 4),
    at(226, 176, lantern),
    glow(250, 92, 20, '#E8FF9A', 0.9),
    oval(250, 92, 3.5, 3.5, '#F7FFD6'),
  ),
  102: cover(
    ground(['#1B2350', '#37407F', '#8C7BB5']),
    stars(34, 150),
    glow(150, 106, 110, '#FFE9A8', 0.5),
    oval(150, 106, 58, 58, '#FFE9A8'),
    oval(132, 92, 10, 9, '#F7D684', 'opacity=".7"'),
    oval(176, 132, 7, 6, '#F7D684', 'opacity=".7"'),
    line('M122 110q8 8 16 0M162 110q8 8 16 0', '#8A5A3C', 4),
    line('M143 126q7 6 14 0', '#8A5A3C', 4),
    oval(118, 123, 8, 4, '#FF9F8A', 'opacity=".5"'),
    oval(182, 123, 8, 4, '#FF9F8A', 'opacity=".5"'),
    shape(
      'M100 78C116 38 166 26 204 66C222 62 236 74 238 92C226 84 214 82 204 86C176 66 132 64 100 78Z',
      '#7C8CF0',
    ),
    oval(240, 96, 9, 9, '#fff'),
    shape(
      'M40 150C60 132 84 144 90 156C108 150 122 160 120 172H26C22 160 30 150 40 150Z',
      '#fff',
      'opacity=".85"',
    ),
    shape('M0 300V226H36V206H86V236H118V216L146 196L174 216V240H206V210H262V230H300V300Z', '#232A5C'),
    windows(44, 216, 3, 4, '#FFD66B', '#3A4380'),
    windows(214, 220, 3, 4, '#FFD66B', '#3A4380'),
    windows(128, 226, 3, 3, '#FFD66B', '#3A4380'),
    windows(6, 236, 2, 3, '#FFD66B', '#3A4380'),
  ),
  103: cover(
    ground(['#10204A', '#2A4B86', '#6FA0C8']),
    stars(40, 150),
    shape('M0 190C80 160 180 172 300 158V300H0Z', '#1D3A6B'),
    shape('M0 236L300 214V300H0Z', '#16294F'),
    line('M10 270L290 250', '#FFE9A8', 4, 'stroke-dasharray="22 20" opacity=".7"'),
    many(
      3,
      (i) =>
        line(`M${34 + i * 112} 214V128`, '#0E1C3F', 5) +
        oval(34 + i * 112, 122, 13, 13, ['#FF9FB8', '#FFE08A', '#9CE6D0'][i]) +
        line(`M${26 + i * 112} 122q8 -9 16 0`, '#fff', 3, 'opacity=".8"'),
    ),
    glow(252, 216, 56, '#FFF0B0', 0.7),
    box(62, 138, 178, 92, '#4FA3E3', 22),
    box(62, 190, 178, 16, '#FFF3D6'),
    many(3, (i) => box(78 + i * 44, 154, 34, 30, '#FFE9A8', 7)),
    box(210, 154, 24, 34, '#CFEBFF', 7),
    oval(95, 176, 10, 10, '#8A5A3C'),
    oval(139, 178, 9, 9, '#5A4A7C'),
    oval(183, 177, 9, 9, '#C9CFD6'),
    oval(236, 212, 5, 6, '#FFF6D0'),
    oval(104, 232, 18, 18, '#16213F') + oval(104, 232, 8, 8, '#C9D6E6'),
    oval(200, 232, 18, 18, '#16213F') + oval(200, 232, 8, 8, '#C9D6E6'),
  ),
  201: cover(
    ground(['#5D7FA8', '#8FB0CC', '#C9DCE6']),
    shape('M0 300V120H46V90H92V150H128V70H176V134H214V104H262V140H300V300Z', '#7C9CBD', 'opacity=".55"'),
    rain(60, '#fff'),
    oval(150, 274, 120, 16, '#fff', 'opacity=".3"'),
    at(104, 176, umbrella('#3E6FB0', '#5A8BCB'), 'rotate(-10)'),
    at(198, 166, umbrella('#F7B733', '#FFD065'), 'rotate(9)'),
  ),
  202: cover(
    ground(['#3B2430', '#7A3E3A', '#C9704A']),
    box(76, 30, 148, 104, '#26355E', 8),
    many(24, (i) =>
      oval(
        84 + ((i * i * 23 + i * 11) % 132),
        38 + ((i * i * 7 + i * 37) % 90),
        2,
        2,
        '#fff',
        'opacity=".85"',
      ),
    ),
    line('M150 30V134M76 82H224', '#8A5236', 6),
    `<rect x="76" y="30" width="148" height="104" rx="8" fill="none" stroke="#8A5236" stroke-width="8"/>`,
    glow(150, 150, 130, '#FFB56B', 0.4),
    shape('M0 214H300V300H0Z', '#8A5236'),
    shape('M0 214H300V224H0Z', '#A86A46'),
    at(86, 200, bowl('#D9483B', '#FFE1B8')),
    at(214, 200, bowl('#3E7CB0', '#FFE1B8')),
    steam(74, 182),
    steam(98, 178),
    steam(202, 182),
    steam(226, 178),
    line('M128 262L190 250M130 270L192 260', '#E9C08A', 5),
  ),
  203: cover(
    ground(['#2C2A5A', '#7C5C94', '#F2A58C']),
    glow(224, 214, 120, '#FFD9A8', 0.7),
    shape('M0 300V236H40V210H74V244H120V222H170V250H214V216H250V238H300V300Z', '#3A2C5C'),
    windows(48, 222, 2, 3, '#FFD66B', '#55447A'),
    windows(222, 226, 2, 3, '#FFD66B', '#55447A'),
    at(
      150,
      132,
      box(-46, -88, 92, 168, '#1E1C3C', 18) +
        box(-39, -78, 78, 148, '#4A4690', 12) +
        oval(0, -38, 20, 20, '#fff', 'opacity=".9"') +
        oval(0, -43, 7, 7, '#8C7BD0') +
        shape('M-13 -27C-11 -35 11 -35 13 -27C8 -20 -8 -20 -13 -27Z', '#8C7BD0') +
        many(9, (i) => {
          const height = [10, 20, 34, 24, 42, 26, 36, 18, 10][i]
          return box(-30 + i * 7, 12 - height / 2, 3.6, height, '#FFC2D1', 1.8)
        }) +
        oval(0, 50, 10, 10, '#FF6B81'),
      'rotate(-6)',
    ),
    sparkle(56, 66, 9, '#fff', 0.8),
    sparkle(246, 54, 7, '#fff', 0.8),
  ),
  301: cover(
    ground(['#0E1418', '#1D2A30', '#33474C']),
    glow(150, 150, 150, '#8FE0C8', 0.28),
    box(66, 64, 168, 196, '#2A3A40', 4),
    box(76, 74, 72, 186, '#5C7278'),
    box(152, 74, 72, 186, '#5C7278'),
    shape('M134 74H166V260H134Z', '#F6E7B0'),
    shape('M134 260H166L214 300H86Z', '#F6E7B0', 'opacity=".35"'),
    box(112, 22, 76, 32, '#0A0E10', 6),
    word('13', { x: 150, y: 28, height: 20, fill: '#FF4D3D', width: 2.2, center: true }),
    at(
      150,
      222,
      shape('M-22 0H-5V26C-5 36 -30 38 -32 30C-34 24 -22 24 -22 16Z', '#E23B3B') +
        shape('M5 0H22V16C22 24 34 24 32 30C30 38 5 36 5 26Z', '#E23B3B') +
        box(-23, -3, 19, 6, '#FF7A6B', 3) +
        box(4, -3, 19, 6, '#FF7A6B', 3),
    ),
    oval(254, 160, 9, 9, '#C9A24A') + oval(254, 184, 9, 9, '#55666B'),
  ),
  302: cover(
    ground(['#14121F', '#2A2540', '#4A3C5C']),
    glow(150, 40, 130, '#FFDF9A', 0.55),
    box(136, 10, 28, 14, '#FFE9B5', 7),
    box(76, 44, 148, 206, '#6B3F35', 6),
    box(90, 60, 54, 78, '#7E4D40', 5) + box(156, 60, 54, 78, '#7E4D40', 5),
    box(90, 152, 54, 84, '#7E4D40', 5) + box(156, 152, 54, 84, '#7E4D40', 5),
    oval(150, 92, 6, 6, '#1A1420') + oval(150, 92, 2.5, 2.5, '#FFDF9A'),
    oval(212, 150, 7, 7, '#E0B252'),
    shape('M0 250H300V300H0Z', '#221D33'),
    box(70, 252, 160, 24, '#8A6A4A', 6),
    at(108, 168, cat),
    at(140, 214, key('#FFD65A'), 'rotate(12)'),
  ),
  303: cover(
    ground(['#1C1712', '#3B2C20', '#6B4A30']),
    many(
      3,
      (row) =>
        box(0, 66 + row * 62, 300, 7, '#2A1D14') +
        many(17, (i) => {
          const height = 34 + ((i * 7 + row * 5) % 4) * 5
          const fill = ['#7E3B32', '#3F5A54', '#A8763A', '#4A4668', '#8A5A3C'][(i + row * 2) % 5]
          return box(4 + i * 17.5, 66 + row * 62 - height, 14, height, fill, 2)
        }),
    ),
    glow(214, 190, 120, '#FFD58A', 0.75),
    shape('M0 232H300V300H0Z', '#5A3A24'),
    shape('M0 232H300V240H0Z', '#7A5236'),
    line('M232 236V178L206 156', '#2F4A42', 6),
    shape('M172 170C174 142 214 132 228 154Z', '#3F7A66'),
    oval(232, 238, 20, 5, '#2F4A42'),
    shape(
      'M60 252C84 238 106 240 122 250C138 240 160 238 184 252V272C160 260 138 262 122 270C106 262 84 260 60 272Z',
      '#FFF3D9',
    ),
    line('M122 250V270M74 256q20 -8 38 2M132 258q20 -10 38 -2', '#C9A878', 2.5),
    box(24, 222, 26, 24, '#E8E0D0', 5) + line('M24 228q-10 6 0 13', '#E8E0D0', 4),
    steam(34, 216, '#fff', 0.5),
  ),
  401: cover(
    ground(['#BFE6F5', '#E9F6E6', '#FFF3CF']),
    glow(232, 62, 90, '#FFE08A', 0.9),
    oval(232, 62, 24, 24, '#FFF0B8'),
    shape('M0 216C60 190 130 200 180 208S270 196 300 204V300H0Z', '#B9DCC0', 'opacity=".7"'),
    many(11, (i) => line(`M${8 + i * 29} 196V300`, '#fff', 5)),
    line('M0 194H300', '#fff', 8),
    line('M150 226C148 176 154 130 150 66', '#4C9A57', 7),
    line('M162 232L158 60', '#C9A06A', 4),
    many(6, (i) => {
      const side = i % 2 ? 1 : -1
      const y = 88 + i * 19
      return shape(
        `M150 ${y + 8}C${150 + side * 20} ${y - 24} ${150 + side * 56} ${y - 16} ${150 + side * 62} ${y + 6}C${150 + side * 44} ${y + 20} ${150 + side * 20} ${y + 18} 150 ${y + 8}Z`,
        i % 3 ? '#5DB368' : '#77C67E',
      )
    }),
    [
      [112, 166, 21],
      [190, 148, 14],
      [186, 192, 13],
    ]
      .map(
        ([x, y, r]) =>
          oval(x, y, r, r * 0.94, '#F0503C') +
          oval(x - r * 0.35, y - r * 0.4, r * 0.26, r * 0.18, '#fff', 'opacity=".7"') +
          sparkle(x, y - r * 0.85, r * 0.5, '#3E8A48'),
      )
      .join(''),
    shape('M100 222H200L188 286C187 290 183 292 178 292H122C117 292 113 290 112 286Z', '#D9784F'),
    box(94, 214, 112, 18, '#E88E62', 6),
  ),
  402: cover(
    ground(['#8FD0E6', '#D6EFF2', '#FFE9D0']),
    shape('M0 150C50 142 100 158 150 150S250 142 300 150V240H0Z', '#4FA9C4'),
    line(
      'M20 172q14 -8 28 0t28 0M196 168q14 -8 28 0t28 0M120 188q14 -8 28 0t28 0',
      '#fff',
      3,
      'opacity=".7"',
    ),
    shape('M0 224C80 196 190 214 300 204V300H0Z', '#F5DDB0'),
    line('M54 66q10 -10 18 0q10 -10 18 0M100 44q8 -8 14 0q8 -8 14 0', '#5C7C8C', 3),
    box(196, 196, 12, 70, '#7A4A3A'),
    box(164, 108, 78, 96, '#E2574C', 34),
    box(164, 150, 78, 54, '#E2574C', 4),
    box(178, 142, 50, 8, '#7A1F1F', 4),
    box(184, 164, 38, 24, '#FFF3E0', 3),
    at(
      98,
      214,
      box(-56, -38, 112, 74, '#FFFDF7', 6) +
        line('M-54 -34L0 8L54 -34', '#E5CFA8', 4) +
        box(28, 6, 20, 22, '#7FC4B8', 2) +
        shape(
          'M38 24C30 18 30 10 34.500 10C36.500 10 38 12 38 13C38 12 39.500 10 41.500 10C46 10 46 18 38 24Z',
          '#fff',
        ) +
        line('M-44 18H-6M-44 27H-18', '#D6C3A0', 3),
      'rotate(-9)',
    ),
  ),
  403: cover(
    ground(['#F2B06B', '#E58A5C', '#8C4F5A']),
    glow(150, 126, 150, '#FFE3A3', 0.6),
    `<defs>${blur('soft', 5)}</defs>`,
    oval(150, 140, 92, 92, '#4A2A2A', 'opacity=".35" filter="url(#soft)"'),
    oval(150, 130, 90, 90, '#7A4630'),
    oval(150, 130, 77, 77, '#FFF6E3'),
    many(12, (i) => {
      const turn = (i * Math.PI) / 6
      const [x, y] = [Math.sin(turn), -Math.cos(turn)]
      return line(
        `M${150 + x * 66} ${130 + y * 66}L${150 + x * (i % 3 ? 61 : 54)} ${130 + y * (i % 3 ? 61 : 54)}`,
        '#7A4630',
        i % 3 ? 3 : 5,
      )
    }),
    line('M150 130L122 104', '#4A2A2A', 7),
    line('M150 130L144 76', '#4A2A2A', 5),
    line('M150 130L178 168', '#D9483B', 2.5),
    oval(150, 130, 6, 6, '#D9483B'),
    shape('M0 250H300V300H0Z', '#5E3440'),
    [
      [56, 250, 22, '#E9C07A'],
      [92, 258, 13, '#C98E4A'],
    ]
      .map(
        ([x, y, r, fill]) =>
          many(8, (i) => at(x, y, box(-3.5, -r - 5, 7, 10, fill, 2), `rotate(${i * 45})`)) +
          oval(x, y, r, r, fill) +
          oval(x, y, r * 0.4, r * 0.4, '#5E3440'),
      )
      .join(''),
    at(228, 246, box(-20, -16, 36, 28, '#FFF6E3', 6) + line('M17 -8q12 8 0 16', '#FFF6E3', 4)),
    steam(224, 226, '#fff', 0.55),
  ),
}
