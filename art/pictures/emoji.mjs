import { glyph, gradient, heart, picture, place, radial, sparkle, word } from '../style.mjs'

// Every face is put together from eyes, a mouth and extras on a 64 by 64 grid.
// A further emoji is one more line in `faces`.

const line = '#6B3410'
const pen = (d, width = 3, paint = line) =>
  `<path d="${d}" fill="none" stroke="${paint}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`
const blob = (d, fill = line) => `<path d="${d}" fill="${fill}"/>`
const oval = (x, y, rx, ry = rx, fill = line) =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}"/>`
const both = (draw) => draw(22) + draw(42)
const hearts = (x, y, size, fill = '#FF3B5F') =>
  place(`<path d="${heart}" fill="${fill}"/>`, x - size / 2, y - size / 2, size, 100)

const skins = {
  sun: ['#FFE873', '#FFB52B'],
  angry: ['#FF9A5C', '#F2452F'],
  scared: ['#A9D3FF', '#FFC94D', '#FFB52B'],
  queasy: ['#FFE873', '#FFB52B'],
  rose: ['#FFD0E0', '#FF7FA8'],
}

const eyes = {
  dots: both((x) => oval(x, 28, 3.2, 4.2) + oval(x + 1, 26.4, 1.1, 1.1, '#fff')),
  joy: pen('M16 29.5Q22 22.5 28 29.5M36 29.5Q42 22.5 48 29.5', 3.2),
  closed: pen('M16 27Q22 32.5 28 27M36 27Q42 32.5 48 27'),
  squeezed: pen('M17 23L27 28L17 33M47 23L37 28L47 33'),
  wink: oval(22, 28, 3.2, 4.2) + oval(23, 26.4, 1.1, 1.1, '#fff') + pen('M36 29.5Q42 23.5 48 29.5'),
  wide: both((x) => oval(x, 27, 6.5, 7.5, '#fff') + oval(x, 27, 2.8, 3.2)),
  crazy:
    oval(22, 27, 8, 8.5, '#fff') +
    oval(24, 29, 3, 3) +
    oval(43, 27, 5.5, 6, '#fff') +
    oval(41.5, 25, 2.2, 2.2),
  up: both((x) => oval(x, 27, 6.8, 7, '#fff') + oval(x + 1, 22.6, 2.9, 2.9)),
  aside: both(
    (x) =>
      oval(x, 28, 6.5, 6.5, '#fff') +
      oval(x + 3, 28.5, 2.9, 2.9) +
      blob(`M${x - 7.5} 27V20H${x + 7.5}V27Z`, 'url(#skin)') +
      pen(`M${x - 6.5} 27H${x + 6.5}`, 2.6),
  ),
  slits: pen('M16 28H27M37 28H48', 3.4),
  puppy: both(
    (x) =>
      oval(x, 29, 6.8, 7.8, '#4A2410') +
      oval(x + 2.2, 26, 2.6, 2.8, '#fff') +
      oval(x - 2, 32, 1.6, 1.6, '#fff') +
      blob(`M${x - 5.5} 33.5Q${x} 39 ${x + 5.5} 33.5Q${x} 36 ${x - 5.5} 33.5Z`, '#9FD8FF'),
  ),
  love: hearts(21, 27, 17) + hearts(43, 27, 17),
  shades:
    blob('M9 21H55V25Q54 36 44 36Q36 36 33.5 27H30.5Q28 36 20 36Q10 36 9 25Z', '#2B2B3A') +
    pen('M15 25L21 31M39 25L45 31', 2.4, '#8B93B8'),
  hidden: '',
}

const mouths = {
  smile: pen('M20 39.5Q32 51 44 39.5'),
  small: pen('M25 42Q32 47 39 42'),
  smirk: pen('M23 43Q34 47 43 38'),
  grin:
    blob('M16 37H48Q47 54 32 54T16 37Z') +
    blob('M19 37H45L44.3 42H19.7Z', '#fff') +
    blob('M23 50Q32 43 41 50Q37 54 32 54T23 50Z', '#FF6B6B'),
  teeth:
    blob('M17 38Q32 43 47 38Q46 51 32 51T17 38Z', '#fff') +
    pen('M17 38Q32 43 47 38Q46 51 32 51T17 38ZM25 41V49.5M32 41.5V51M39 41V49.5', 2.2),
  tongue:
    pen('M19 39Q32 48 45 39') +
    blob('M27 43.5Q32 45.5 38 43V49Q38 54.5 32.5 54.5T27 49Z', '#FF5C7A') +
    pen('M32.5 45.5V50', 1.6, '#D93A5C'),
  flat: pen('M23 43H41'),
  skew: pen('M24 45Q32 41 41 42'),
  frown: pen('M23 46Q32 38 41 46'),
  wobble: pen('M22 45Q25 41 28.5 44T35 44T42 45'),
  round: oval(32, 45, 5.5, 7) + oval(32, 48.5, 3.4, 2.6, '#FF6B6B'),
  howl:
    blob('M20 50Q20 37 32 37T44 50Q44 54 32 54T20 50Z') +
    blob('M25 51Q32 44 39 51Q37 54 32 54T25 51Z', '#FF6B6B'),
  kiss: pen('M30 39Q37 40 32.5 43.5Q38 46 30.5 48'),
  zip:
    pen('M20 43H44', 3.4, '#8A93A0') +
    pen('M23 40.5V45.5M27.5 40.5V45.5M32 40.5V45.5M36.5 40.5V45.5M41 40.5V45.5', 1.8, '#5D6673') +
    blob('M43 41H49V51H45Z', '#5D6673'),
  swear: `<rect x="14" y="37" width="36" height="14" rx="4" fill="#2B2B3A"/>${pen('M19 40L24 48M24 40L19 48M30 40V45M30 48V48.1M36 44A3 3 0 1 1 41 46M44 41L47 47', 2, '#fff')}`,
  bite:
    blob('M18 38H46Q46 52 32 52T18 38Z') +
    blob(
      'M19 38H45L43 43.5L39.5 39.5L36 44L32 39.5L28 44L24.5 39.5L21 43.5ZM23 50L27 46L32 50L37 46L41 50Q37 52 32 52T23 50Z',
      '#fff',
    ),
  none: '',
}

const paw = ['#FFE07A', '#FFB938']
/** A hand: a glyph filled with the colour of skin. */
const hand = (name, x, y, size, turn = 0, mirrored = false) => {
  // The outlines of an open hand and a fist leave gaps that their fill does not reach.
  const palm =
    name === 'hand' || name === 'hand-fist'
      ? '<rect x="7.5" y="6.5" width="12.5" height="10" rx="2" fill="#FFCB52"/>'
      : ''
  const body =
    place(palm, 0, 0, size, 24, turn) +
    glyph(name, { color: '#B9620B', fill: 'url(#paw)', width: size > 38 ? 1.3 : 1.8, size, turn })
  return `<g transform="translate(${x + (mirrored ? size : 0)} ${y})${mirrored ? ' scale(-1 1)' : ''}">${body}</g>`
}
const tear = (x, y, size = 1) =>
  `<path transform="translate(${x} ${y}) scale(${size})" d="M0-6C3-1 5 1.5 5 4.5A5 5 0 0 1-5 4.5C-5 1.5-3-1 0-6Z" fill="#5BB8FF"/>`
const rose = (x, y, s = 1) =>
  `<g transform="translate(${x} ${y}) scale(${s})">${pen('M0 6Q1 16-3 26', 2.6, '#2FA35B')}${blob('M0 17Q8 11 11 16Q7 21 0 17Z', '#43C278')}<circle r="8.5" fill="#FF3B5F"/>${pen('M-4-2Q0-7 4-2Q5 3 0 4Q-4 3-2 0Q0-2 2 0', 1.8, '#B81539')}</g>`

const extras = {
  blush: oval(13.5, 38, 4.6, 3, '#FF7A59AA') + oval(50.5, 38, 4.6, 3, '#FF7A59AA'),
  shy: oval(13.5, 37, 5.5, 3.6, '#FF5C7ACC') + oval(50.5, 37, 5.5, 3.6, '#FF5C7ACC'),
  crossBrows: pen('M14 18L27 22.5M50 18L37 22.5', 3.4),
  sadBrows: pen('M15 21L25 17M49 21L39 17', 2.8),
  oneBrow: pen('M15 19Q21 13 28 17M37 21H48', 2.8),
  raisedBrows: pen('M15 17Q21 12 27 15M37 15Q43 12 49 17', 2.6),
  sweat: tear(53, 17, 1.1),
  laughTears: tear(9, 34, 1.25) + tear(55, 34, 1.25),
  streams: blob('M17 30H27V54Q22 60 17 52ZM37 30H47V52Q42 60 37 54Z', '#6FC3FF'),
  drop: tear(47, 38, 0.9),
  spray: tear(10, 50, 0.6) + tear(17, 58, 0.7) + tear(47, 58, 0.7) + tear(55, 50, 0.6) + tear(32, 60, 0.7),
  steam: blob(
    'M4 40Q-2 38 2 33Q8 30 9 36Q15 37 11 41ZM60 40Q66 38 62 33Q56 30 55 36Q49 37 53 41Z',
    '#E3E9F0',
  ),
  nosebleed: blob('M28 35H31.5V47Q29.7 50 28 47ZM34 35H37.5V43Q35.7 46 34 43Z', '#F2273F'),
  drool: blob('M41 44Q45 44 44 52Q42.5 56 41 52Z', '#7CCBFF'),
  floatingHearts: hearts(10, 12, 14) + hearts(55, 16, 11, '#FF7FA8') + hearts(54, 50, 13),
  blownHeart: hearts(50, 45, 15),
  dotsAbove:
    oval(44, 8, 2.4, 2.4, '#8A93A0') + oval(51, 8, 2.4, 2.4, '#8A93A0') + oval(58, 8, 2.4, 2.4, '#8A93A0'),
  question: pen('M47 10Q48 3 54 4Q61 6 58 12Q54 15 54 19', 4, '#4D94FF') + oval(54, 25, 2.4, 2.4, '#4D94FF'),
  bulb: `<path d="M48 17C42 12 44 2 52 2S62 12 56 17V20H48Z" fill="#FFF27A" stroke="#E8A400" stroke-width="1.8"/>${pen('M49 23H55', 2.4, '#8A93A0')}${pen('M38 6L41 8M37 14H41', 2, '#FFB52B')}`,
  snore:
    word('z', { x: 47, y: 12, height: 9, fill: '#8B6CFF', width: 3 }) +
    word('z', { x: 54, y: 1, height: 12, fill: '#8B6CFF', width: 2.8 }),
  moon: blob('M54 3A11 11 0 1 0 63 18A9 9 0 0 1 54 3Z', '#FFD45E'),
  melon:
    blob('M6 42H58Q54 64 32 64T6 42Z', '#3DB56A') +
    blob('M9.5 42H54.5Q51 60.5 32 60.5T9.5 42Z', '#E9F7C8') +
    blob('M12 42H52Q48.5 58 32 58T12 42Z', '#FF4D5E') +
    '<g fill="#4A1A1A"><ellipse cx="23" cy="47" rx="1.3" ry="2"/><ellipse cx="32" cy="51" rx="1.3" ry="2"/><ellipse cx="41" cy="47" rx="1.3" ry="2"/></g>' +
    hand('hand-fist', 0, 40, 17) +
    hand('hand-fist', 47, 40, 17, 0, true),
  boss:
    blob('M16 12L19-1H45L48 12Z', '#2B2B3A') +
    blob('M8 10H56V15H8Z', '#2B2B3A') +
    blob('M17 8H47V12H16Z', '#FFC53D') +
    blob('M22 56L32 60L42 56V66L32 62L22 66Z', '#E0283F') +
    pen('M37 45L50 42', 4, '#8A5A3A') +
    oval(51, 41.8, 2.2, 2.2, '#FF7A3D'),
  headband: blob('M11 16Q32 7 53 16L56.5 23Q32 13 7.5 23Z', '#F2384A') + oval(32, 14.5, 3.4, 3.4, '#fff'),
  flag:
    pen('M54 64L50 26', 3, '#9A6B3F') +
    `<path d="M50 26Q57 22 62 27V43Q57 38 52 42Z" fill="#fff" stroke="#C9CFD6" stroke-width="1.5"/>`,
  heartInHands:
    hearts(32, 50, 27, '#FF3B5F') + hand('hand', 4, 42, 19, -20) + hand('hand', 41, 42, 19, 20, true),
  handOnMouth: hand('hand', 24, 36, 28, 60),
  thumbUp: hand('thumbs-up', 36, 34, 30, -6),
  thumbDown: hand('thumbs-down', 36, 36, 28, 6),
  wave: hand('hand', 38, 32, 28, 22),
  beckon: hand('hand', 37, 36, 25, 58, true),
  victory: hand('hand-victory', 36, 30, 30, 12),
  fist: hand('hand-fist', 38, 36, 27),
  fists: hand('hand-fist', -2, 38, 24, 0, true) + hand('hand-fist', 42, 38, 24),
  fingerInNose: hand('pointer', 29, 34, 27, -28),
  palms: hand('hands-folded', 19, 36, 28),
  clap:
    hand('hand', 9, 34, 27, 28) +
    hand('hand', 29, 34, 27, -28, true) +
    pen('M32 31V27M24 32L21 29M40 32L43 29', 2.4, '#FF8A3D'),
  handsUp: hand('hand', -3, 34, 24, -12) + hand('hand', 43, 34, 24, 12, true),
  onCheeks: hand('hand', -2, 34, 23, 14) + hand('hand', 43, 34, 23, -14, true),
  onEyes: hand('hand', 6, 13, 28, 18) + hand('hand', 30, 13, 28, -18, true),
  onEars: hand('hand', -1, 16, 23, 26) + hand('hand', 42, 16, 23, -26, true),
  rose: rose(48, 36, 1) + hand('hand-fist', 38, 46, 18),
  bowl:
    blob('M14 46H50Q49 63 32 63T14 46Z', '#7C8BD9') +
    blob('M12 44H52V48H12Z', '#97A5EC') +
    oval(32, 43, 6, 3, '#FFC53D'),
  crown: `<path d="M20 9L18-3L26 3L32-5L38 3L46-3L44 9Z" fill="#FFC53D" stroke="#E89B00" stroke-width="1.5" stroke-linejoin="round"/>`,
}

/** The parts of each face: `name: [eyes, mouth, extras, skin, tilt]`. */
const faces = {
  weixiao: ['dots', 'smile', 'blush'],
  zhayan: ['wink', 'smile', 'blush'],
  tiaopi: ['wink', 'tongue', 'blush'],
  gaoguai: ['crazy', 'tongue', '', 'sun', -10],
  daxiao: ['joy', 'grin'],
  shaxiao: ['dots', 'teeth', 'blush'],
  touxiao: ['joy', 'none', 'shy handOnMouth'],
  heihei: ['aside', 'smirk', 'shy'],
  xiaoku: ['joy', 'grin', 'laughTears'],
  xiaopen: ['squeezed', 'grin', 'spray'],
  wuyu: ['slits', 'flat', 'sweat'],
  suibian: ['up', 'skew', 'dotsAbove'],
  buxie: ['aside', 'skew'],
  baiyan: ['up', 'flat'],
  koubi: ['aside', 'none', 'fingerInNose'],
  zhoumei: ['dots', 'frown', 'sadBrows'],
  haipa: ['wide', 'wobble', 'onCheeks', 'scared'],
  qihuhu: ['dots', 'frown', 'crossBrows steam', 'angry'],
  weiqu: ['puppy', 'wobble', 'sadBrows'],
  kelian: ['puppy', 'small', 'sadBrows shy'],
  daku: ['closed', 'howl', 'streams'],
  bixue: ['joy', 'small', 'shy nosebleed'],
  se: ['love', 'grin', 'drool'],
  aini: ['joy', 'smile', 'shy floatingHearts'],
  feiwen: ['wink', 'kiss', 'shy blownHeart'],
  shiai: ['joy', 'none', 'shy heartInHands'],
  ku: ['shades', 'smirk'],
  laoban: ['shades', 'flat', 'boss'],
  nilaiya: ['wink', 'smirk', 'beckon'],
  chigua: ['dots', 'none', 'raisedBrows melon'],
  yiwen: ['dots', 'skew', 'oneBrow question'],
  jingya: ['wide', 'round', 'raisedBrows'],
  linggan: ['dots', 'grin', 'bulb'],
  ye: ['joy', 'grin', 'victory'],
  bieshuohua: ['dots', 'zip', 'sweat'],
  zhenbang: ['joy', 'smile', 'blush thumbUp'],
  bishi: ['aside', 'frown', 'thumbDown'],
  mieshi: ['aside', 'smirk', 'oneBrow'],
  maren: ['dots', 'swear', 'crossBrows', 'angry'],
  touxiang: ['closed', 'wobble', 'sadBrows flag'],
  kunle: ['closed', 'round', 'snore'],
  zaijian: ['joy', 'smile', 'blush wave'],
  guzhang: ['joy', 'none', 'blush clap'],
  baituo: ['puppy', 'none', 'sadBrows palms'],
  songhua: ['wink', 'smile', 'shy rose'],
  jiayou: ['dots', 'grin', 'headband fist'],
  wobukan: ['hidden', 'wobble', 'onEyes'],
  wobuting: ['squeezed', 'wobble', 'onEars'],
}

/** The faces that only members can send: rose with a crown. */
const privileged = {
  yuema: ['wink', 'smirk', 'shy beckon'],
  dengliao: ['aside', 'small', 'shy floatingHearts'],
  songhua: ['joy', 'smile', 'shy rose'],
  memeda: ['closed', 'kiss', 'shy blownHeart'],
  semimi: ['love', 'smirk', 'drool'],
  wanan: ['closed', 'small', 'shy moon snore'],
  qitao: ['puppy', 'none', 'sadBrows bowl'],
  shuaku: ['shades', 'smirk', 'thumbUp'],
  zaima: ['dots', 'small', 'raisedBrows wave'],
  tainanle: ['closed', 'howl', 'sadBrows laughTears'],
  shengqi: ['dots', 'frown', 'crossBrows steam'],
  hahaha: ['squeezed', 'grin', 'laughTears'],
  yuejia: ['dots', 'teeth', 'crossBrows fists'],
  yaoni: ['dots', 'bite', 'crossBrows'],
  tiaoxin: ['aside', 'tongue', 'oneBrow beckon'],
}

const shown = 46
const paws = `<defs>${gradient('paw', paw, 70)}</defs>`

function face([eye, mouth, more = '', skin = 'sun', tilt = 0], crowned) {
  const parts = more.split(' ').filter(Boolean)
  const hat = crowned || parts.includes('boss')
  const behind = parts.includes('steam') ? extras.steam : ''
  const head =
    `<circle cx="32" cy="33" r="27" fill="url(#skin)"/><circle cx="32" cy="33" r="27" fill="url(#depth)"/>` +
    '<ellipse cx="24" cy="13.5" rx="11" ry="4.5" fill="#fff" opacity=".45" transform="rotate(-20 24 13.5)"/>'
  const body =
    eyes[eye] +
    mouths[mouth] +
    parts
      .filter((part) => part !== 'steam')
      .map((part) => extras[part])
      .join('')
  return picture(
    shown,
    shown,
    `<defs>${gradient('skin', skins[crowned ? 'rose' : skin], 80)}${radial(
      'depth',
      [
        ['#fff', 0],
        ['#fff', 0],
        [crowned ? '#D93A72' : '#E86A00', 0.38],
      ],
      [0.5, 0.42, 0.62],
    )}</defs>${paws}` +
      `<g transform="translate(32 ${hat ? 37 : 33}) rotate(${tilt}) scale(${hat ? 0.86 : 0.96}) translate(-32 -32)">${head}${behind}${body}${crowned ? extras.crown : ''}</g>`,
    { box: [64, 64] },
  )
}

const sign = (body) => picture(shown, shown, paws + body, { box: [64, 64] })

const envelope = sign(
  `<defs>${gradient('red', ['#FF6B57', '#E8273A'], 80)}</defs><rect x="12" y="4" width="40" height="56" rx="7" fill="url(#red)"/><path d="M12 11Q12 4 19 4H45Q52 4 52 11V20Q32 36 12 20Z" fill="#FF8A70"/><circle cx="32" cy="28" r="9" fill="#FFD45E" stroke="#F0A500" stroke-width="2"/>${hearts(32, 28.5, 9, '#E8273A')}`,
)
const present = sign(
  `<defs>${gradient('box', ['#C9B8FF', '#8B6CFF'], 80)}</defs><rect x="9" y="28" width="46" height="31" rx="6" fill="url(#box)"/><rect x="5" y="19" width="54" height="13" rx="5" fill="#A78BFF"/><path d="M27 19H37V59H27Z" fill="#FFD45E"/><path d="M32 19C23 19 15 15 17 8S30 4 32 19C34 4 45 1 47 8S41 19 32 19Z" fill="#FFD45E" stroke="#F0A500" stroke-width="2"/>`,
)

const pips = {
  1: [[0, 0]],
  2: [
    [-1, -1],
    [1, 1],
  ],
  3: [
    [-1, -1],
    [0, 0],
    [1, 1],
  ],
  4: [
    [-1, -1],
    [1, -1],
    [-1, 1],
    [1, 1],
  ],
  5: [
    [-1, -1],
    [1, -1],
    [0, 0],
    [-1, 1],
    [1, 1],
  ],
  6: [
    [-1, -1],
    [1, -1],
    [-1, 0],
    [1, 0],
    [-1, 1],
    [1, 1],
  ],
}
const dieFace = (count) =>
  `<defs>${gradient('die', ['#FFFFFF', '#E6EAF2'], 70)}</defs><rect x="6" y="8" width="52" height="52" rx="14" fill="#C3CAD8"/><rect x="6" y="5" width="52" height="52" rx="14" fill="url(#die)"/>` +
  pips[count]
    .map(
      ([x, y]) =>
        `<circle cx="${32 + x * 13}" cy="${31 + y * 13}" r="${count === 1 ? 8 : 5}" fill="${count === 1 || count === 4 ? '#FF4D4F' : '#4A5578'}"/>`,
    )
    .join('')
const die = (count) => picture(80, 80, dieFace(count), { box: [64, 64] })

const guess = (name) =>
  picture(
    80,
    80,
    `${paws}<defs>${radial('disc', ['#FFF6DF', '#FFE3B8'])}</defs><circle cx="32" cy="32" r="30" fill="url(#disc)"/>${hand(name, 11, 10, 42)}`,
    { box: [64, 64] },
  )

const diceSign = picture(
  60,
  60,
  `<g transform="rotate(-10 32 32) scale(.78) translate(2 12)">${dieFace(5)}</g><g transform="translate(34 4) rotate(14) scale(.42)">${dieFace(1)}</g>`,
  { box: [64, 64] },
)
const guessSign = picture(
  60,
  60,
  `${paws}${hand('hand-victory', 1, 2, 34, -12)}${hand('hand', 32, 4, 30, 10)}${hand('hand-fist', 17, 31, 31)}`,
  { box: [64, 64] },
)

const named = (prefix, list) =>
  Object.fromEntries(Object.entries(list).map(([name, made]) => [`${prefix}${name}.png`, made]))
const drawn = (list, crowned) =>
  Object.fromEntries(Object.entries(list).map(([name, parts]) => [name, face(parts, crowned)]))

export const emoji = named('assets/images/emoji/', {
  ...drawn(faces, false),
  zan: sign(hand('thumbs-up', 5, 4, 54)),
  baoquan: sign(hand('hand', 2, 3, 44, -14) + hand('hand-fist', 20, 20, 40, 8)),
  sixsixsix: sign(hand('hand-call', 4, 5, 54) + sparkle(54, 10, 6, '#FFB52B')),
  hongbao: envelope,
  liwu: present,
  ...Object.fromEntries(
    Object.entries(drawn(privileged, true)).map(([name, made]) => [`expression_privilege_${name}`, made]),
  ),
  ...Object.fromEntries([1, 2, 3, 4, 5, 6].map((count) => [`shaizi_${count}`, die(count)])),
  pic_guessing_rock: guess('hand-fist'),
  pic_guessing_paper: guess('hand'),
  pic_guessing_scissors: guess('hand-victory'),
  icon_shaizi: diceSign,
  icon_caiquan: guessSign,
  icon_emoji_normal: face(faces.weixiao, false),
  icon_emoji_animation: diceSign,
})
