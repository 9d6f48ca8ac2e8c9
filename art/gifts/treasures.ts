import { box, group, many, oval, path, pen, shade } from '../people/svg'
import { bow, halo, heartAt, round, star } from './parts'

const bloom = (x: number, y: number, size: number, [dark, full, pale]: readonly [string, string, string]) =>
  group(
    path(
      'M0 24C-20 26 -34 10 -30 -10C-24 -4 -18 -4 -14 -8C-12 -22 -6 -28 0 -30C6 -28 12 -22 14 -8C18 -4 24 -4 30 -10C34 10 20 26 0 24Z',
      full,
    ) +
      path('M0 -30C-14 -24 -18 -6 0 0C18 -6 14 -24 0 -30Z', dark) +
      pen('M0 -25C-9 -20 -10 -8 0 -7C9 -8 8 -18 1 -17', pale, 2.6, 0.8) +
      path('M-30 -10C-26 8 -14 14 0 8C-8 22 -30 14 -30 -10Z', pale, 'opacity=".45"') +
      pen('M30 -10C26 10 12 16 0 8C-12 16 -26 10 -30 -10', dark, 2.4, 0.7),
    `translate(${x} ${y}) scale(${size})`,
  )
const red = ['#B80F3A', '#EE2E5B', '#FF8FA8'] as const
const pink = ['#E85A9A', '#FF8FC0', '#FFD3E7'] as const
const cream = ['#EBAE6A', '#FFDDB0', '#FFF6E8'] as const

/** Gifts for people who know each other. Each is drawn on a field of 120 by 120. */
export const treasures = {
  rose: () =>
    pen('M60 66Q56 92 64 116', '#2F8A4C', 5) +
    path('M59 94Q38 94 32 76Q54 74 59 94Z', '#4CB86C') +
    path('M61 102Q82 98 86 82Q66 82 61 102Z', '#3DA45C') +
    path('M44 62Q60 78 76 62L70 74Q60 82 50 74Z', '#3DA45C') +
    bloom(60, 42, 1.2, red),

  bouquet: () =>
    many(5, (at) =>
      path(`M60 76Q${20 + at * 20} 50 ${12 + at * 24} 30`, 'none', 'stroke="#4CB86C" stroke-width="4"'),
    ) +
    oval(26, 40, 12, 7, '#5CC477') +
    oval(96, 42, 12, 7, '#5CC477') +
    bloom(36, 36, 0.62, pink) +
    bloom(84, 36, 0.62, cream) +
    bloom(60, 24, 0.66, red) +
    bloom(46, 54, 0.6, cream) +
    bloom(75, 54, 0.6, pink) +
    `<defs>${shade('wrap', '#FFF3F8', '#FFC1DC')}${shade('fold', '#FFE1EF', '#FF9CC8')}</defs>` +
    path('M18 52L60 78L102 52L74 112Q60 120 46 112Z', 'url(#wrap)') +
    path('M18 52L62 78L58 117Q50 116 46 112Z', 'url(#fold)') +
    bow(60, 92, 0.9, '#F2316F'),

  bear: () =>
    round(30, 26, 14, '#D9A06B', '#A76A3A') +
    round(90, 26, 14, '#D9A06B', '#A76A3A') +
    oval(30, 27, 7, 7, '#FFD9BF') +
    oval(90, 27, 7, 7, '#FFD9BF') +
    round(60, 92, 30, '#E0A974', '#B0723F') +
    round(30, 84, 12, '#D9A06B', '#A76A3A') +
    round(90, 84, 12, '#D9A06B', '#A76A3A') +
    round(60, 46, 35, '#E6B281', '#B97C48') +
    oval(60, 59, 16, 12, '#FFEBD9') +
    oval(46, 44, 4.5, 5.5, '#3A2418') +
    oval(74, 44, 4.5, 5.5, '#3A2418') +
    oval(47.5, 42, 1.6, 1.9, '#FFFFFF') +
    oval(75.5, 42, 1.6, 1.9, '#FFFFFF') +
    oval(60, 54, 5.5, 4, '#3A2418') +
    pen('M60 58Q59 65 53 64M60 58Q61 65 67 64', '#3A2418', 2.2) +
    oval(36, 56, 6, 4, '#FF8F8F', 0.55) +
    oval(84, 56, 6, 4, '#FF8F8F', 0.55) +
    bow(60, 81, 0.72, '#FF4D8D') +
    heartAt(60, 101, 20, '#FFD3E3', '#FF8FB8'),

  wishBottle: () =>
    halo(60, 74, 52, '#FFE89A', 0.7) +
    box(48, 8, 24, 16, '#C98F55', 4) +
    path('M50 22H70V34Q94 44 94 74Q94 112 60 112T26 74Q26 44 50 34Z', '#BFE9FF', 'opacity=".75"') +
    path('M30 78Q60 68 90 78Q88 108 60 108T30 78Z', '#7CC7FF', 'opacity=".6"') +
    many(7, (at) =>
      star(
        40 + ((at * 17) % 42),
        58 + ((at * 23) % 44),
        7 - (at % 3),
        ['#FFD84D', '#FF9CC6', '#FFFFFF', '#B7A0FF'][at % 4] ?? '',
      ),
    ) +
    pen('M36 60Q40 46 52 41', '#FFFFFF', 5, 0.85) +
    pen('M84 92Q78 102 68 105', '#FFFFFF', 3, 0.6) +
    bow(60, 33, 0.55, '#FF6FA5'),

  perfume: () =>
    halo(60, 66, 54, '#FFC8E2', 0.6) +
    round(60, 17, 11, '#FFF1C9', '#E2A93F') +
    box(52, 26, 16, 14, '#F0C567', 3) +
    `<defs>${shade('glass', '#FFE6F3', '#FF9DCB', '#E85AA6')}</defs>` +
    path('M44 40H76Q98 52 98 80Q98 110 74 110H46Q22 110 22 80Q22 52 44 40Z', 'url(#glass)') +
    path('M46 47H74Q90 58 90 80Q90 103 72 103H48Q30 103 30 80Q30 58 46 47Z', '#FFFFFF', 'opacity=".28"') +
    pen('M36 84Q34 62 48 52', '#FFFFFF', 5, 0.8) +
    heartAt(60, 79, 34, '#FFFFFF', '#FFE1EF') +
    star(96, 32, 9, '#FFFFFF') +
    star(22, 40, 6, '#FFFFFF'),

  record: () =>
    round(60, 60, 52, '#4A4358', '#17131F') +
    many(
      4,
      (at) =>
        `<circle cx="60" cy="60" r="${46 - at * 6}" fill="none" stroke="#FFFFFF" stroke-opacity=".13"/>`,
    ) +
    path('M60 60L96 22A52 52 0 0 1 111 50Z', '#FFFFFF', 'opacity=".16"') +
    path('M60 60L24 98A52 52 0 0 1 9 70Z', '#FFFFFF', 'opacity=".16"') +
    round(60, 60, 20, '#FF9CC6', '#F2316F') +
    heartAt(60, 60, 18, '#FFFFFF', '#FFE4EF') +
    group(
      pen('M0 18V-6L18 -11V13', '#FFC53D', 4) +
        oval(-5, 19, 6.5, 5, '#FFC53D') +
        oval(13, 14, 6.5, 5, '#FFC53D'),
      'translate(92 92)',
    ),

  lantern: () =>
    halo(60, 62, 58, '#FFCF70', 0.9) +
    pen('M60 2V16', '#8A5A34', 3) +
    box(44, 15, 32, 7, '#C7773A', 3) +
    `<defs>${shade('paper', '#FFF4C8', '#FFC65C', '#FF8F45')}</defs>` +
    path('M46 22H74Q100 40 100 62T74 98H46Q20 84 20 62T46 22Z', 'url(#paper)') +
    pen('M50 22Q36 60 50 98M70 22Q84 60 70 98M60 22V98', '#E8742E', 2, 0.45) +
    path('M60 44Q74 62 66 74Q60 80 54 74Q46 62 60 44Z', '#FFFFFF', 'opacity=".85"') +
    box(44, 97, 32, 7, '#C7773A', 3) +
    pen('M54 104V116M60 104V119M66 104V116', '#FF6F61', 3) +
    pen('M32 50Q36 38 46 32', '#FFFFFF', 4, 0.7),

  ring: () =>
    halo(60, 40, 50, '#CDEBFF', 0.9) +
    '<circle cx="60" cy="78" r="31" fill="none" stroke="#C98F2E" stroke-width="9"/>' +
    '<circle cx="60" cy="77" r="31" fill="none" stroke="#FFD774" stroke-width="6.5"/>' +
    pen('M33 70Q36 56 46 51', '#FFFFFF', 2.6, 0.9) +
    path('M46 48L60 62L74 48L70 42H50Z', '#E2A93F') +
    `<defs>${shade('stone', '#FFFFFF', '#A9E1FF', '#5CB4F5')}</defs>` +
    path('M40 12H80L94 28L60 58L26 28Z', 'url(#stone)') +
    path(
      'M40 12L47 28L60 12L73 28L80 12M26 28H94M47 28L60 58L73 28',
      'none',
      'stroke="#FFFFFF" stroke-width="1.6" stroke-linejoin="round" opacity=".9"',
    ) +
    path('M47 28H73L60 58Z', '#FFFFFF', 'opacity=".35"') +
    star(92, 14, 11, '#FFFFFF') +
    star(24, 12, 7, '#FFFFFF'),
}
