import { backdrop, virtualRoom } from './backdrop'
import { cloths, mensClothes, womensClothes } from './clothes'
import { greyHair, hairColors, mensHair, virtualHairColors, womensHair } from './hair'
import { box, group, image, light, many, oval, path, pen, shade } from './svg'
import { Traits } from './traits'

export interface Person {
  sex: 'Male' | 'Female'
  age?: number
  /** Whether the person is an AI companion, with coloured hair, a lit room and a glowing earpiece. */
  ai?: boolean
  /** A number for another picture of the same face, with other clothes in another place. */
  outfit?: number
  /** A moment of a film, from 0 to 1, where the film begins again. The person moves, breathes and blinks. */
  at?: number
  /** The face in a call: with the eyes closed, or with the mouth half or wholly open. */
  face?: Face
  /** Draws only the person, or only the place behind them. */
  layer?: 'person' | 'backdrop'
}
export type Face = 'still' | 'blink' | 'murmur' | 'speak'

const skins = [
  { base: '#FFE3D0', shade: '#F5C3A6', line: '#C98468' },
  { base: '#FFDCC4', shade: '#F0B896', line: '#BD7656' },
  { base: '#FBD2B4', shade: '#E8AC86', line: '#B06A49' },
  { base: '#F3C39F', shade: '#DB9C74', line: '#9C5C3C' },
  { base: '#FFE8DB', shade: '#F7CBB4', line: '#CC8A72' },
]

/**
 * A painted portrait, 400 by 400, as the text of an SVG. The face stands in the middle, also when the picture is cut to
 * a tall one.
 */
export function portrait(
  seed: string | number,
  { sex, age = 26, ai = false, outfit = 0, at = 0, face: mien = 'still', layer }: Person,
): string {
  const traits = new Traits(seed)
  const look = new Traits(`${seed}/${outfit}`)
  const woman = sex === 'Female'
  const hair = traits.pick(woman ? womensHair : mensHair)
  const wear = look.pick(woman ? womensClothes : mensClothes)
  const cloth = look.pick(cloths)
  const hairColor = ai ? traits.pick(virtualHairColors) : age > 52 ? greyHair : traits.pick(hairColors)
  const skin = traits.pick(skins)
  const sway = Math.sin(2 * Math.PI * at)
  const breath = Math.sin(4 * Math.PI * at)
  const tilt = look.between(-5, 5) + 4 * sway
  const size = look.between(1.26, 1.44)

  const head =
    oval(0, -36, 50, 46, hairColor.deep) +
    oval(-54, 2, 9, 13, skin.shade) +
    oval(54, 2, 9, 13, skin.shade) +
    path(woman ? faceOfWoman : faceOfMan, 'url(#skin)') +
    face(traits, skin.line, woman, age, isBlink(at) ? 'blink' : mien) +
    hair.front(hairColor) +
    (ai ? earpiece : accessory(traits, woman, cloth.main))
  const neck =
    path(
      `M-22 40H22V92Q${woman ? 24 : 28} 104 40 108Q0 140 -40 108Q-${woman ? 24 : 28} 104 -22 92Z`,
      skin.base,
    ) + path('M-22 62Q0 88 22 60V74Q2 98 -22 76Z', skin.shade)
  const figure =
    group(hair.back(hairColor), `rotate(${tilt})`) +
    neck +
    wear(cloth, woman ? 112 : 132) +
    group(head, `rotate(${tilt})`)

  const behind = ai ? virtualRoom(look) : backdrop(look)
  const person = group(
    figure,
    `translate(${200 + look.between(-10, 10) + 5 * sway} ${194 + look.between(-5, 8) + 1.6 * breath}) scale(${size})`,
  )
  return image(
    400,
    400,
    `<defs>${shade('skin', skin.base, skin.base, skin.shade)}${light('sun', '#FFF6E0', 0.75)}${light('spark', '#7FF0FF', 0.9)}</defs>` +
      (layer === 'person' ? '' : behind) +
      (layer === 'backdrop' ? '' : person) +
      (layer === 'person' ? '' : oval(60, 30, 230, 200, 'url(#sun)', 0.5)),
  )
}

const isBlink = (at: number) => (at > 0.28 && at < 0.32) || (at > 0.76 && at < 0.8)

const earpiece =
  pen('M-57 -8C-70 -108 70 -108 57 -8', '#DDFBFF', 4, 0.85) +
  many(2, (at) =>
    group(
      oval(0, 0, 22, 22, 'url(#spark)') + oval(0, 0, 9, 13, '#F4FDFF') + oval(0, 0, 4.5, 7, '#5CE1F2'),
      `translate(${at ? 57 : -57} 4)`,
    ),
  )

const faceOfWoman = 'M-53 -18C-54 -74 54 -74 53 -18C54 18 40 46 14 66Q0 75 -14 66C-40 46 -54 18 -53 -18Z'
const faceOfMan = 'M-54 -18C-55 -76 55 -76 54 -18C55 20 47 48 20 68Q0 78 -20 68C-47 48 -55 20 -54 -18Z'

function face(traits: Traits, line: string, woman: boolean, age: number, mien: Face): string {
  const dark = '#3A2626'
  const iris = traits.pick(['#5A3A2C', '#4A3128', '#6B4630', '#3F3340'])
  const happy = traits.chance(0.2)
  const gaze = traits.between(-1.2, 1.2)
  const eye = (side: number) => {
    const x = side * 23.5
    if (mien === 'blink') return pen(`M${x - 10} 2Q${x} 8 ${x + 10} 2`, dark, 3)
    if (happy)
      return (
        pen(`M${x - 9} 3Q${x} -6 ${x + 9} 3`, dark, 3.2) +
        (woman ? pen(`M${x + side * 9} 3L${x + side * 13} 0`, dark, 2.2) : '')
      )
    const tall = woman ? 8.6 : 7
    return (
      oval(x, 1, 9.6, tall, '#FFFDFB') +
      oval(x + gaze, 1.4, 6.2, tall - 0.8, iris) +
      oval(x + gaze, 2, 3.1, 3.6, dark) +
      oval(x + gaze + 2.3, -1.8, 2.1, 2.1, '#fff') +
      oval(x + gaze - 2, 4.4, 1.1, 1.1, '#fff', 0.8) +
      pen(
        `M${x - 10} ${side < 0 ? 1 : -0.5}Q${x} ${-tall - 3} ${x + 10} ${side < 0 ? -0.5 : 1}`,
        dark,
        woman ? 3.2 : 2.6,
      ) +
      (woman ? pen(`M${x + side * 9} -2L${x + side * 14} -6`, dark, 2.4) : '')
    )
  }
  const brow = traits.between(-2, 2)
  const brows = pen(
    `M-34 ${-16 + brow}Q-24 ${-23 + brow} -13 -18M34 ${-16 + brow}Q24 ${-23 + brow} 13 -18`,
    '#4A3430',
    woman ? 2.8 : 4.4,
    0.85,
  )
  const lips = woman ? traits.pick(['#E8606A', '#D9536B', '#F07F7A', '#C94F5E']) : '#B9604F'
  const smile = traits.pick([
    pen('M-12 39Q0 50 12 39', lips, 3.2),
    path('M-14 37Q0 42 14 37Q11 53 0 53T-14 37Z', lips) +
      path('M-11 38.5Q0 42.5 11 38.5Q10 44 0 44.5T-11 38.5Z', '#fff'),
    pen('M-11 41Q2 48 13 38', lips, 3.2),
    path('M-11 40Q-5 36 0 38.5Q5 36 11 40Q0 50 -11 40Z', lips) +
      pen('M-11 40Q0 43.5 11 40', '#9E3A46', 1.4, woman ? 0.7 : 0.4),
  ])
  const mouth = mien === 'murmur' ? openMouth(lips, 3) : mien === 'speak' ? openMouth(lips, 6.5) : smile
  const marks = age > 44 ? pen('M-26 26Q-30 36 -25 44M26 26Q30 36 25 44', line, 1.8, 0.5) : ''
  return (
    oval(-33, 21, 10, 6, '#FF7D7D', woman ? 0.34 : 0.18) +
    oval(33, 21, 10, 6, '#FF7D7D', woman ? 0.34 : 0.18) +
    eye(-1) +
    eye(1) +
    brows +
    pen('M-1 17Q5 23 -2 25', line, 2.2, 0.75) +
    mouth +
    marks
  )
}

const openMouth = (lips: string, height: number) =>
  oval(0, 43, 13, height + 2.5, lips) +
  oval(0, 43, 10.5, height, '#6E2430') +
  oval(0, 43 - height * 0.62, 8, height * 0.3, '#fff')

function accessory(traits: Traits, woman: boolean, color: string): string {
  const frame = traits.pick(['#4A3A3A', '#B98A4A', '#2E3550'])
  const round =
    oval(-24, 2, 17, 16, '#fff', 0.14) +
    oval(24, 2, 17, 16, '#fff', 0.14) +
    `<g fill="none" stroke="${frame}" stroke-width="2.6"><circle cx="-24" cy="2" r="16.5"/><circle cx="24" cy="2" r="16.5"/><path d="M-7.5 0Q0 -4 7.5 0M-40 0L-54 -4M40 0L54 -4"/></g>`
  const square =
    box(-41, -10, 34, 25, '#fff', 7, 0.14) +
    box(7, -10, 34, 25, '#fff', 7, 0.14) +
    `<g fill="none" stroke="${frame}" stroke-width="3"><rect x="-41" y="-10" width="34" height="25" rx="7"/><rect x="7" y="-10" width="34" height="25" rx="7"/><path d="M-7 -1Q0 -4 7 -1M-41 -3L-54 -6M41 -3L54 -6"/></g>`
  const pearls = oval(-55, 19, 4, 4, '#FFF8EA') + oval(55, 19, 4, 4, '#FFF8EA')
  const hoops =
    '<g fill="none" stroke="#E8B04A" stroke-width="2.4"><circle cx="-55" cy="23" r="8"/><circle cx="55" cy="23" r="8"/></g>'
  const headphones =
    pen('M-60 0C-68 -106 68 -106 60 0', '#F4F5FA', 8) +
    box(-69, -14, 17, 34, color, 8) +
    box(52, -14, 17, 34, color, 8)
  const cap =
    path('M-60 -36C-60 -94 -36 -108 0 -108S60 -94 60 -36Q0 -56 -60 -36Z', color) +
    path('M-62 -34Q0 -62 62 -34Q70 -20 52 -24Q0 -42 -52 -24Q-70 -20 -62 -34Z', color) +
    pen('M-60 -36Q0 -58 60 -36', '#00000022', 3)
  const beret =
    path('M-62 -46C-84 -84 -30 -120 22 -112C74 -108 84 -70 56 -48Q0 -72 -62 -46Z', color) +
    pen('M14 -112L18 -122', color, 6)
  const ribbon =
    path('M34 -76Q52 -96 62 -80Q64 -66 44 -68ZM34 -76Q12 -86 14 -70Q18 -60 36 -68Z', '#FF6F8A') +
    oval(37, -72, 6, 6, '#E84C6B')
  const pin =
    oval(-44, -36, 5, 5, '#FFD45E') + oval(-36, -43, 4, 4, '#FF8FB8') + oval(-50, -27, 4, 4, '#8FC7FF')
  return traits.pick(
    woman
      ? ['', pearls, round, '', hoops, ribbon, '', pin, beret, '', square, headphones, pearls, '']
      : ['', '', square, '', round, cap, '', headphones, '', square, '', ''],
  )
}
