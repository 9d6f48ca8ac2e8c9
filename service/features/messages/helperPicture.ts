import { glyphs } from '../../../art/glyphs.mjs'

/** Round signs that stand above the conversations, and beside the ways to call somebody. */
const helperPictures = {
  tasks: { glyph: 'coins', colors: ['#FFC24D', '#FF7A45'] },
  vip: { glyph: 'crown', colors: ['#F7D9A0', '#C8924A'] },
  real: { glyph: 'focus', colors: ['#5FDCC0', '#25AE98'] },
} as const

export function drawHelperPicture(file: string): string | null {
  const name = file.replace(/\.svg$/, '')
  if (!Object.hasOwn(helperPictures, name)) return null
  const { glyph, colors } = helperPictures[name as keyof typeof helperPictures]
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64" width="192" height="192">
<defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="${colors[0]}"/><stop offset="1" stop-color="${colors[1]}"/></linearGradient></defs>
<rect width="64" height="64" fill="url(#g)"/><circle cx="52" cy="54" r="24" fill="#fff" opacity=".16"/>
<g transform="translate(15 15) scale(1.42)" fill="#fff" fill-opacity=".25" stroke="#fff" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round">${glyphs[glyph]}</g>
</svg>`
}
