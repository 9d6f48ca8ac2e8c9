import { box, group, many, oval, path, pen, shade } from '../people/svg'
import { halo, heartAt, round, star } from './parts'

const burst = (x: number, y: number, r: number, colors: readonly [string, string]) =>
  many(14, (at) => {
    const angle = (at * Math.PI) / 7
    const [dx, dy] = [Math.cos(angle), Math.sin(angle)]
    const end = r * (at % 2 ? 0.72 : 1)
    return (
      pen(
        `M${x + dx * r * 0.25} ${y + dy * r * 0.25}L${x + dx * end} ${y + dy * end}`,
        colors[at % 2] ?? '',
        2.6,
        0.9,
      ) + oval(x + dx * (end + 4), y + dy * (end + 4), 2, 2, '#FFF6D6')
    )
  })

const sky = (top: string, bottom: string) =>
  `<defs>${shade('sky', top, bottom)}</defs><circle cx="60" cy="60" r="56" fill="url(#sky)"/>`

/** The dearest gifts, for great moments. Each is drawn on a field of 120 by 120. */
export const dreams = {
  balloon: () =>
    oval(28, 96, 20, 8, '#FFFFFF', 0.9) +
    oval(96, 88, 18, 7, '#FFFFFF', 0.9) +
    `<defs>${shade('silk', '#FF9CC6', '#F2316F')}</defs>` +
    path('M60 4C90 4 102 26 100 46C97 66 76 78 70 86H50C44 78 23 66 20 46C18 26 30 4 60 4Z', 'url(#silk)') +
    path(
      'M60 4C74 4 80 26 78 46C76 66 68 78 66 86H54C52 78 44 66 42 46C40 26 46 4 60 4Z',
      '#FFF3F8',
      'opacity=".8"',
    ) +
    path('M60 4C66 20 66 60 61 86H59C54 60 54 20 60 4Z', '#FFB84D') +
    pen('M50 86L53 98M70 86L67 98', '#8A5A34', 2) +
    box(50, 97, 20, 16, '#C98F55', 4) +
    pen('M50 103H70', '#8A5A34', 2) +
    heartAt(60, 106, 11, '#FFFFFF', '#FFE1EF') +
    pen('M28 36Q30 20 44 12', '#FFFFFF', 4, 0.65),

  ferrisWheel: () =>
    sky('#5B4BD6', '#FF9DBB') +
    many(9, (at) => star(18 + ((at * 37) % 88), 14 + ((at * 29) % 50), 2.5 + (at % 3), '#FFFFFF', 0.8)) +
    pen('M60 56L42 110M60 56L78 110', '#FFF3F8', 4) +
    '<circle cx="60" cy="54" r="36" fill="none" stroke="#FFE08A" stroke-width="4"/><circle cx="60" cy="54" r="28" fill="none" stroke="#FFFFFF" stroke-opacity=".6" stroke-width="1.5"/>' +
    many(8, (at) => {
      const angle = (at * Math.PI) / 4
      const [x, y] = [60 + 36 * Math.cos(angle), 54 + 36 * Math.sin(angle)]
      const color = ['#FF6FA5', '#4CC9F0', '#FFC53D', '#7CE0C3'][at % 4] ?? ''
      return (
        pen(`M60 54L${x} ${y}`, '#FFFFFF', 1.8, 0.7) +
        path(`M${x - 7} ${y}A7 7 0 0 1 ${x + 7} ${y}Z`, color) +
        path(`M${x - 7} ${y + 2}H${x + 7}L${x + 5} ${y + 10}H${x - 5}Z`, color)
      )
    }) +
    heartAt(60, 54, 18, '#FFB3D0', '#F2316F') +
    box(34, 108, 52, 5, '#FFF3F8', 2),

  meteors: () =>
    sky('#1E1B5E', '#8C5BD6') +
    many(12, (at) => oval(14 + ((at * 41) % 94), 14 + ((at * 31) % 86), 1.2, 1.2, '#FFFFFF', 0.8)) +
    `<defs><linearGradient id="tail" x1="1" y1="0" x2="0" y2="1"><stop stop-color="#FFFFFF" stop-opacity="0"/><stop offset="1" stop-color="#FFF3C4"/></linearGradient></defs>` +
    many(3, (at) => {
      const [x, y, long] = [
        [42, 74, 52],
        [78, 88, 34],
        [30, 42, 30],
      ][at] as [number, number, number]
      return (
        path(`M${x + 2} ${y + 3}L${x + long} ${y - long * 0.8}L${x - 3} ${y - 3}Z`, 'url(#tail)') +
        halo(x, y, 13, '#FFE89A') +
        star(x, y, 10, '#FFFFFF')
      )
    }) +
    path('M9 82Q32 72 60 88T111 82A56 56 0 0 1 9 82Z', '#2B1D58') +
    path('M84 30A14 14 0 1 0 98 44A11 11 0 0 1 84 30Z', '#FFE9B0'),

  fireworks: () =>
    sky('#15123F', '#5B3B98') +
    halo(46, 40, 34, '#FF6FA5', 0.5) +
    halo(82, 62, 30, '#FFC53D', 0.5) +
    burst(46, 42, 25, ['#FF6FA5', '#FFD3E7']) +
    burst(83, 60, 20, ['#FFC53D', '#FFF0B8']) +
    burst(38, 84, 14, ['#5CD6FF', '#D6F5FF']) +
    burst(82, 26, 10, ['#8BF0C0', '#E2FFF1']),

  sportsCar: () =>
    oval(60, 94, 54, 6, '#000000', 0.12) +
    `<defs>${shade('paint', '#FF7A8C', '#E3173F', '#A80C2C')}${shade('window', '#D9F3FF', '#6FB6E8')}</defs>` +
    path(
      'M6 78C6 66 18 62 30 60C42 44 52 40 70 40C84 40 92 48 100 58C112 60 116 68 114 80Q114 88 106 88H14Q6 88 6 78Z',
      'url(#paint)',
    ) +
    path('M38 59C46 48 54 45 64 45V60Z', 'url(#window)') +
    path('M68 45C80 45 86 50 92 59L68 60Z', 'url(#window)') +
    pen('M14 70Q40 64 108 66', '#FFFFFF', 2.6, 0.55) +
    path('M8 74Q16 70 22 74Q16 79 8 78Z', '#FFF3B0') +
    box(108, 70, 7, 6, '#FF9A9A', 2) +
    path('M96 58L112 46L116 50L106 60Z', '#A80C2C') +
    many(2, (at) => {
      const x = at ? 90 : 32
      return (
        round(x, 86, 14, '#4A4F5C', '#1B1E26') +
        oval(x, 86, 7.5, 7.5, '#E4E9F2') +
        many(5, (spoke) => group(box(-1, -7, 2, 7, '#7A8496', 1), `translate(${x} 86) rotate(${spoke * 72})`))
      )
    }) +
    heartAt(74, 75, 12, '#FFFFFF', '#FFD3E3'),

  castle: () =>
    halo(60, 56, 60, '#FFD9F0', 0.9) +
    `<defs>${shade('wall', '#FFFFFF', '#E6DBFF')}${shade('roof', '#B58CFF', '#7A4BE0')}${shade('red', '#FF9CC6', '#F2316F')}</defs>` +
    box(16, 56, 20, 50, 'url(#wall)', 2) +
    box(84, 56, 20, 50, 'url(#wall)', 2) +
    box(32, 66, 56, 40, 'url(#wall)', 2) +
    box(46, 38, 28, 40, 'url(#wall)', 2) +
    path('M11 58L26 30L41 58Z', 'url(#roof)') +
    path('M79 58L94 30L109 58Z', 'url(#roof)') +
    path('M40 40L60 8L80 40Z', 'url(#red)') +
    pen('M60 8V0M26 30V22M94 30V22', '#8A5A34', 2) +
    path('M60 0L72 3.500L60 7Z', '#FFC53D') +
    path('M26 22L35 25L26 28Z', '#FFC53D') +
    path('M94 22L103 25L94 28Z', '#FFC53D') +
    path('M50 106V92A10 10 0 0 1 70 92V106Z', '#8A5ADB') +
    heartAt(60, 56, 15, '#FF9CC6', '#F2316F') +
    many(2, (at) => path(`M${at ? 90 : 22} 78V71A4 4 0 0 1 ${at ? 98 : 30} 71V78Z`, '#FFC97A')) +
    oval(22, 109, 21, 9, '#EFE6FF') +
    oval(60, 111, 30, 9, '#FFE3F1') +
    oval(98, 109, 21, 9, '#EFE6FF'),

  rocket: () =>
    halo(60, 104, 24, '#FFB84D', 0.8) +
    path('M48 92Q44 108 60 119Q76 108 72 92Z', '#FF8A3D') +
    path('M53 92Q51 103 60 110Q69 103 67 92Z', '#FFE99A') +
    path('M40 60Q20 70 20 94L42 86Z', '#F2316F') +
    path('M80 60Q100 70 100 94L78 86Z', '#C91552') +
    `<defs><linearGradient id="hull"><stop stop-color="#FFFFFF"/><stop offset=".55" stop-color="#F3F0FF"/><stop offset="1" stop-color="#B9B2E6"/></linearGradient></defs>` +
    path('M60 2Q88 26 82 66Q80 84 74 94H46Q40 84 38 66Q32 26 60 2Z', 'url(#hull)') +
    path('M60 2Q76 15 81 34H39Q44 15 60 2Z', '#FF5C92') +
    round(60, 52, 13, '#FFD774', '#D9962E') +
    round(60, 52, 9.5, '#D9F3FF', '#4C9BE8') +
    pen('M54 50Q55 46 59 45', '#FFFFFF', 2.4) +
    box(56, 72, 8, 24, '#E03A72', 4) +
    pen('M46 26Q50 14 57 9', '#FFFFFF', 3, 0.7) +
    star(100, 26, 8, '#FFD84D') +
    star(18, 40, 6, '#FFD84D'),

  whale: () =>
    halo(60, 66, 60, '#BFE0FF', 0.8) +
    path(
      'M100 58C104 44 100 32 92 26C104 22 110 28 110 36C114 28 120 30 120 40C118 54 110 64 98 72Z',
      '#4D7BE8',
    ) +
    `<defs>${shade('back', '#7FB2FF', '#3F66D9')}</defs>` +
    path('M6 72C8 50 30 42 54 46C76 50 88 62 104 54C104 84 84 106 52 106C22 106 4 92 6 72Z', 'url(#back)') +
    path('M8 82C26 92 56 94 80 86C72 100 62 106 50 106C26 106 10 96 8 82Z', '#E9F3FF') +
    pen('M20 92Q24 98 30 102M32 94Q36 100 42 104M46 95Q48 100 52 104', '#9CC0F5', 2) +
    oval(26, 74, 4, 5, '#17235C') +
    oval(27.3, 72, 1.5, 1.8, '#FFFFFF') +
    oval(36, 82, 5, 3, '#FF9CB8', 0.8) +
    path('M54 88Q62 104 76 106Q74 92 64 84Z', '#345AC9') +
    path('M30 46Q44 32 62 40Q74 42 78 53Q54 44 30 46Z', '#F6D79A') +
    path('M38 42Q50 33 66 43Q52 40 38 42Z', '#7CD69A') +
    pen('M50 38Q52 26 48 16', '#A0693C', 3) +
    many(5, (at) =>
      group(path('M0 0Q10 -8 18 0Q10 -3 0 0Z', '#39B56B'), `translate(48 16) rotate(${-170 + at * 42})`),
    ) +
    box(57, 29, 12, 11, '#FFFFFF', 1) +
    path('M54 31L63 22L72 31Z', '#FF6F8F') +
    star(92, 16, 6, '#FFE89A') +
    star(14, 34, 7, '#FFE89A') +
    star(78, 10, 4, '#FFFFFF'),
}
