import { box, group, many, oval, path, pen, shade } from '../people/svg'
import { bow, cord, heartAt, round } from './parts'

/** Small gifts, for every day. Each is drawn on a field of 120 by 120. */
export const sweets = {
  daisy: () =>
    pen('M60 62Q56 92 62 114', '#3FA45B', 4.5) +
    path('M59 92Q40 90 36 74Q54 74 59 92Z', '#5CC477') +
    path('M60 100Q78 96 82 82Q66 84 60 100Z', '#4DB56A') +
    `<defs>${shade('petal', '#FFC2DE', '#FF8FC0')}</defs>` +
    many(12, (at) =>
      group('<ellipse cy="-24" rx="7.5" ry="17" fill="url(#petal)"/>', `translate(60 46) rotate(${at * 30})`),
    ) +
    round(60, 46, 12, '#FFD84D', '#F5A623') +
    many(7, (at) =>
      oval(60 + 6.5 * Math.cos(at * 0.9), 46 + 6.5 * Math.sin(at * 0.9), 1.4, 1.4, '#E08A12', 0.7),
    ),

  lollipop: () =>
    `<defs>${shade('stick', '#FFFFFF', '#DDE3EE')}</defs>${box(57, 70, 6, 46, 'url(#stick)', 3)}` +
    round(60, 44, 34, '#FFE3F1', '#FF9CCB') +
    many(6, (at) => group(path(swirl(32), '#FF5DA8'), `translate(60 44) rotate(${at * 60})`)) +
    pen('M38 30Q46 17 60 15', '#FFFFFF', 5, 0.75) +
    bow(60, 82, 0.8, '#8B6CFF'),

  heart: () =>
    heartAt(60, 62, 92, '#FF8FB8', '#F2316F') +
    pen('M29 46Q31 31 45 29', '#FFFFFF', 6, 0.7) +
    heartAt(97, 26, 24, '#FFC4DA', '#FF77A8') +
    heartAt(18, 92, 18, '#FFC4DA', '#FF77A8'),

  milkTea: () =>
    group(box(-3.5, -40, 7, 100, '#F2316F', 3), 'translate(68 42) rotate(10)') +
    `<defs>${shade('tea', '#F6D3A8', '#D99A5B', '#B8743A')}</defs>` +
    path('M31 42H89L82 106Q81 113 74 113H46Q39 113 38 106Z', '#F7DFC2') +
    path('M34 55H86L80.500 104Q80 109 75 109H45Q40 109 39.500 104Z', 'url(#tea)') +
    many(13, (at) =>
      oval(45 + ((at * 11) % 31), 103 - Math.floor(at / 4) * 8 - (at % 3), 3.9, 3.9, '#4A2A1C'),
    ) +
    path('M28 40Q30 16 60 16T92 40Z', '#BFE6F5', 'opacity=".6"') +
    pen('M38 33Q42 23 52 21', '#FFFFFF', 3, 0.9) +
    box(25, 37, 70, 8, '#FF9CC6', 4) +
    pen('M41 60L44 98', '#FFFFFF', 4, 0.45) +
    heartAt(66, 76, 18, '#FFFFFF', '#FFF1E2'),

  donut: () =>
    round(60, 62, 45, '#F3C68B', '#CE8A45') +
    path(
      'M60 20C88 20 103 40 101 62C100 74 94 70 90 78C86 88 78 82 70 90C62 97 54 88 46 90C36 92 34 82 27 78C18 74 20 66 19 60C18 38 34 20 60 20Z',
      '#FF8CC0',
    ) +
    pen('M32 46Q38 32 52 29', '#FFFFFF', 5, 0.7) +
    oval(60, 60, 16, 15, '#C9803C') +
    oval(60, 63, 14, 12, '#FFF7FB') +
    many(18, (at) => {
      const [angle, far] = [at * 2.4, 24 + ((at * 5) % 13)]
      const color = ['#FFFFFF', '#FFE45E', '#7CE0C3', '#8B7BFF'][at % 4] ?? ''
      const place = `translate(${60 + far * Math.cos(angle)} ${56 + far * 0.88 * Math.sin(angle)}) rotate(${at * 47})`
      return group(box(-3.5, -1.3, 7, 2.6, color, 1.3), place)
    }),

  iceCream: () =>
    `<defs>${shade('cone', '#F2BE79', '#D08A3E')}</defs>${path('M36 62H84L63 113Q60 118 57 113Z', 'url(#cone)')}` +
    pen('M46 64L66 102M60 64L72 86M74 64L54 102M60 64L48 86', '#B87230', 2, 0.5) +
    round(60, 30, 22, '#FFE9F4', '#FFB3D4') +
    round(46, 50, 20, '#D9FBEF', '#86E3C6') +
    round(74, 50, 20, '#FFF3CE', '#FFD673') +
    path('M28 58Q32 70 38 62T50 64T62 63T74 64T84 62T92 57L90 52H30Z', '#FFF6E3') +
    round(66, 10, 7, '#FF8A8A', '#E0283A') +
    pen('M66 5Q70 -1 76 1', '#4D8A45', 2) +
    pen('M44 24Q47 16 55 13', '#FFFFFF', 4, 0.8),

  kitten: () =>
    path('M28 50L26 12Q44 18 52 34Z', '#FFB870') +
    path('M92 50L94 12Q76 18 68 34Z', '#FFB870') +
    path('M32 40L31 20Q42 26 47 36Z', '#FFD9D0') +
    path('M88 40L89 20Q78 26 73 36Z', '#FFD9D0') +
    `<defs>${shade('fur', '#FFCF96', '#FFA95C')}</defs>` +
    path('M60 26C86 26 100 42 100 62C100 82 84 92 60 92S20 82 20 62C20 42 34 26 60 26Z', 'url(#fur)') +
    path('M60 62C74 62 82 70 82 78C82 86 72 92 60 92S38 86 38 78C38 70 46 62 60 62Z', '#FFF6EA') +
    pen('M54 30V42M60 28V44M66 30V42', '#E58A38', 4) +
    oval(42, 58, 6.5, 8, '#40291D') +
    oval(78, 58, 6.5, 8, '#40291D') +
    oval(44.5, 55, 2.4, 2.8, '#FFFFFF') +
    oval(80.5, 55, 2.4, 2.8, '#FFFFFF') +
    oval(30, 70, 7, 4.5, '#FF8F9C', 0.6) +
    oval(90, 70, 7, 4.5, '#FF8F9C', 0.6) +
    path('M56 68H64L60 73Z', '#F0657A') +
    pen('M60 73Q59 79 53 78M60 73Q61 79 67 78', '#7A4A33', 2.2) +
    heartAt(60, 101, 34, '#FF8FB8', '#F2316F') +
    round(40, 98, 9, '#FFDDB3', '#FFB36B') +
    round(80, 98, 9, '#FFDDB3', '#FFB36B'),

  cake: () =>
    oval(60, 108, 50, 8, '#E9ECF5') +
    `<defs>${shade('base', '#FFE8C9', '#F3BE86')}${shade('cream', '#FFFFFF', '#FFE4EF')}</defs>` +
    box(18, 70, 84, 36, 'url(#base)', 8) +
    path(
      'M18 74Q18 64 28 64H92Q102 64 102 74V80Q98 90 92 82T80 84T68 82T56 86T44 82T32 85T18 80Z',
      'url(#cream)',
    ) +
    box(32, 42, 56, 26, 'url(#base)', 7) +
    path('M32 46Q32 36 42 36H78Q88 36 88 46V50Q84 58 78 52T66 55T54 52T42 55T32 50Z', '#FF9CC6') +
    many(3, (at) => {
      const x = 46 + at * 14
      return (
        box(x - 2.5, 18, 5, 20, ['#8B7BFF', '#FFC53D', '#4CC9A8'][at] ?? '', 2) +
        path(`M${x} 4Q${x + 7} 13 ${x} 18Q${x - 7} 13 ${x} 4Z`, '#FF9A3D') +
        path(`M${x} 9Q${x + 3.5} 14 ${x} 17Q${x - 3.5} 14 ${x} 9Z`, '#FFE99A')
      )
    }) +
    many(5, (at) => round(28 + at * 16, 66, 5, '#FF8A8A', '#E0283A')) +
    cord('M26 97H94', '#FF9CC6'),
}

/** A bent arm of a pinwheel around 0, 0. */
function swirl(r: number): string {
  const [x, y] = [r * Math.cos(Math.PI / 6), r * Math.sin(Math.PI / 6)]
  return `M0 0A${r / 2} ${r / 2} 0 0 1 ${r} 0A${r} ${r} 0 0 1 ${x} ${y}A${r / 2} ${r / 2} 0 0 0 0 0Z`
}
