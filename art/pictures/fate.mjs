import { mascot } from '../mascot.mjs'
import { brand, glow, glyph, gradient, heart, icon, picture, place, sparkle, tile, tone } from '../style.mjs'

// Scatters stars in a sky of any size. The steps are chosen so that the stars form no lines; the words above and below
// stay free.
const stars = (width, height, count) =>
  Array.from(
    { length: count },
    (_, at) =>
      `<circle cx="${((at * 0.7549) % 1) * width}" cy="${(0.07 + 0.65 * ((at * 0.5698) % 1)) * height}" r="${0.7 + (at % 4) * 0.5}" fill="#fff" opacity="${0.4 + (at % 3) * 0.25}"/>`,
  ).join('')

const pair = (x, y, size, gap = 0.62) =>
  place(mascot('wink', { id: 'one' }), x, y, size, 100, -10) +
  place(
    mascot('happy', { id: 'two', colors: ['#C9B8FF', '#8B6CFF'] }),
    x + size * gap,
    y + size * 0.1,
    size * 0.88,
    100,
    10,
  )

const sky = (width, height, inside = '', radius = 0) =>
  picture(
    width,
    height,
    `<defs>${gradient('g', ['#2A1848', '#5A2F86', '#C25A9E'], 90)}<clipPath id="c"><rect width="${width}" height="${height}" rx="${radius}"/></clipPath></defs><g clip-path="url(#c)"><rect width="${width}" height="${height}" fill="url(#g)"/>${stars(width, height, 70)}${glow(width * 0.75, height * 0.15, width * 0.5, '#FF8FD0', 0.35)}${inside}</g>`,
    { scale: 2 },
  )

/** The sign of a match: two orbits that meet in a heart. */
const orbits = (x, y, r) =>
  `<g fill="none" stroke="#FFD9F0" stroke-width="1.6"><ellipse cx="${x}" cy="${y}" rx="${r}" ry="${r * 0.36}" transform="rotate(-24 ${x} ${y})" opacity=".8"/><ellipse cx="${x}" cy="${y}" rx="${r}" ry="${r * 0.36}" transform="rotate(24 ${x} ${y})" opacity=".8"/><circle cx="${x}" cy="${y}" r="${r * 1.12}" stroke-dasharray="2 8" opacity=".5"/></g>`

const beam = (width, height) =>
  picture(
    width,
    height,
    `<defs>${gradient('line', [['#FF8FB8', 0], '#FF8FB8', ['#FF8FB8', 0]], 0)}${gradient('g', tone.rose, 70)}</defs><path d="M0 30H80" stroke="url(#line)" stroke-width="3" stroke-dasharray="5 4"/>${place(`<path d="${heart}" fill="url(#g)" stroke="#fff" stroke-width="5"/>`, 15, 4, 50, 100)}`,
    { box: [80, 60] },
  )

const fate = {
  'bg_fate_calculate.webp': sky(375, 812),
  'bg_fate_calculate_2.webp': picture(
    375,
    480,
    `${glow(187, 230, 190, '#FF8FD0', 0.6)}${orbits(187, 230, 150)}${pair(96, 158, 118)}${sparkle(60, 110, 10, '#FFE7A8')}${sparkle(320, 140, 9)}${sparkle(300, 360, 11, '#FFE7A8')}${sparkle(76, 340, 8)}`,
    { scale: 2 },
  ),
  'bg_fate_cal_result_detail.webp': picture(
    345,
    500,
    `<defs>${gradient('g', ['#8066FE', '#C98BF5', '#FFE3F1', '#fff'], 90)}<clipPath id="c"><rect width="345" height="500" rx="18"/></clipPath></defs><g clip-path="url(#c)"><rect width="345" height="500" fill="url(#g)"/>${glow(280, 60, 150, '#FFFFFF', 0.4)}${orbits(172, 210, 130)}${sparkle(40, 150, 8)}${sparkle(306, 260, 7)}</g>`,
    { scale: 2 },
  ),
  'bg_fate_share.webp': sky(
    290,
    450,
    `${orbits(145, 190, 116)}${pair(70, 138, 96)}${sparkle(50, 80, 9, '#FFE7A8')}${sparkle(236, 300, 8)}`,
    16,
  ),
  'bg_fate_bubble.png': picture(
    156,
    30,
    '<path d="M13 0H143A12.5 12.5 0 0 1 143 25H84L78 30L72 25H13A12.5 12.5 0 0 1 13 0Z" fill="#FFE3EE"/>',
  ),
  'bg_matchmaker.webp': picture(
    375,
    420,
    `<defs>${gradient('g', ['#FF7FA0', '#FFB3BF'], 90)}</defs><rect width="375" height="420" fill="url(#g)"/>${glow(190, 150, 190, '#FFF0D6', 0.7)}${pair(92, 96, 122)}<path d="M-5 250C70 190 110 290 168 262C200 246 176 216 160 232S190 292 236 262S330 230 380 262" fill="none" stroke="#E8273A" stroke-width="3.5" stroke-linecap="round"/>${sparkle(60, 90, 10)}${sparkle(320, 110, 9)}${sparkle(310, 260, 8)}`,
    { scale: 2 },
  ),
  'icon_fate_calc_1.png': picture(
    206,
    50,
    `${glyph('sparkles', { color: '#FFE24D', fill: '#FFE24D55', x: 0, y: 5, size: 40 })}<g fill="#FF8FB8">${[52, 92, 132, 172].map((x, at) => place(`<path d="${heart}" opacity="${1 - at * 0.2}"/>`, x, 12, 28, 100)).join('')}</g>`,
  ),
  'icon_fate_calc_2.png': picture(
    73,
    39,
    `<path d="M2 34Q24 8 44 18T70 6" fill="none" stroke="#FF4D88" stroke-width="3" stroke-linecap="round"/>${place(`<path d="${heart}" fill="#FF4D88"/>`, 44, 12, 24, 100, 12)}${sparkle(14, 12, 7, '#FFB52B')}`,
  ),
  'icon_fate_calc_love.png': beam(80, 60),
  'icon_fate_calc_history_chat.png': tile('message-circle-heart', tone.rose, 50, { fill: '#ffffff33' }),
  'icon_fate_share.png': icon('share-2', '#FAFAFA', 16),
  'icon_fate_start.webp': picture(
    250,
    50,
    `<defs>${gradient('g', ['#FF8FD0', '#FF4D88', '#8066FE'], 0)}</defs><rect width="250" height="50" rx="25" fill="url(#g)"/><rect x="14" y="5" width="222" height="13" rx="6.5" fill="#fff" opacity=".22"/>`,
  ),
  'icon_matchmaker_1.png': tile('heart', tone.rose, 60, { fill: '#fff' }),
  'icon_matchmaker_2.webp': picture(
    285,
    120,
    `<defs>${gradient('g', ['#FFE9F0', '#FFD6E2'], 20)}</defs><rect width="285" height="120" rx="14" fill="url(#g)"/>${[0, 1, 2, 3, 4].map((at) => place(mascot(['happy', 'wink', 'happy', 'asleep', 'wink'][at], { id: `m${at}`, colors: [['#FFA07A', brand.full], tone.violet, tone.sun, tone.blue, tone.rose][at] }), 22 + at * 49, 30 + (at % 2) * 14, 50, 100, (at - 2) * 5)).join('')}`,
  ),
  'icon_matchmaker_3.webp': picture(
    285,
    120,
    `<defs>${gradient('g', ['#FFF1DC', '#FFE0C4'], 20)}</defs><rect width="285" height="120" rx="14" fill="url(#g)"/>${pair(50, 18, 78)}${place(glyph('headphones', { color: '#FF8A1F', fill: '#fff', width: 1.8 }), 194, 28, 60, 24)}${sparkle(176, 26, 7, '#FFB52B')}`,
  ),
}

const lovers = {
  'bg_lover_header.png': picture(
    345,
    130,
    `<defs>${gradient('g', ['#FF9DBB', '#FF6B9D'], 20)}</defs><rect width="345" height="130" rx="16" fill="url(#g)"/>${glow(172, 60, 110, '#FFFFFF', 0.45)}<path d="M86 66H142M203 66H259" stroke="#fff" stroke-width="2.5" stroke-dasharray="3 7" stroke-linecap="round"/>${place(`<path d="${heart}" fill="#fff" opacity=".9"/>`, 142, 34, 60, 100)}`,
    { scale: 2 },
  ),
  'bg_lover_space.png': picture(
    375,
    276,
    `<defs>${gradient('g', ['#FF8FB8', '#FFB3A0'], 70)}</defs><path d="M20 0H355Q375 0 375 20V276H0V20Q0 0 20 0Z" fill="url(#g)"/>${glow(300, 50, 150, '#FFF0D6', 0.6)}<g fill="#fff">${[
      [20, 190, 50],
      [310, 200, 44],
      [60, 40, 24],
      [280, 110, 20],
    ]
      .map(([x, y, s]) => place(`<path d="${heart}" opacity=".18"/>`, x, y, s, 100, x % 20))
      .join('')}</g>`,
    { scale: 2 },
  ),
  'icon_close_white_01.png': icon('x', '#fff'),
  'icon_help_white_01.png': icon('circle-help', '#fff'),
  'icon_cp_day.png': icon('calendar-heart', '#fff', 24),
  'icon_cp_day_formar_see.png': icon('heart', '#fff', 24, { fill: '#fff' }),
  'icon_cp_task_done.png': picture(
    63,
    37,
    `<g transform="rotate(-10 31 18)"><rect x="5" y="6" width="53" height="25" rx="7" fill="#fff" fill-opacity=".7" stroke="#FF6B9D" stroke-width="2.5"/>${glyph('check', { color: '#FF6B9D', x: 20, y: 7, size: 23, width: 3.4 })}</g>`,
  ),
  'icon_lover_space_sign.png': tile('calendar-heart', tone.sun, 60),
}

const into = (dir, list) => Object.fromEntries(Object.entries(list).map(([name, made]) => [dir + name, made]))
export const love = { ...into('assets/images/marriage/', fate), ...into('assets/images/', lovers) }
