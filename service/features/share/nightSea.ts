import { SeededRandom } from '../../people/random'

export const glow =
  '<radialGradient id="glow"><stop stop-color="#ffe08a"/><stop offset=".4" stop-color="#ffc14d" stop-opacity=".55"/><stop offset="1" stop-color="#ffc14d" stop-opacity="0"/></radialGradient>'

/** Draws a flying lamp; the drawing around it has to define the gradient `glow`. */
export const lamp = (x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size})"><circle r="22" fill="url(#glow)"/><path d="M-7-9h14l-2 16H-5Z" fill="#fff3c4"/><path d="M-7-9h14" stroke="#ff9d3d" stroke-width="2.4" stroke-linecap="round"/></g>`

/** Draws the island at night, 260 wide. */
export function nightSea(height: number): string {
  const chance = new SeededRandom(5)
  const stars = Array.from(
    { length: 34 },
    () =>
      `<circle cx="${chance.between(4, 256)}" cy="${chance.between(6, 170)}" r="${chance.between(4, 11) / 10}" fill="#fff" opacity=".${chance.between(4, 9)}"/>`,
  )
  const waves = [206, 226, 250, 278].map(
    (y, at) =>
      `<path d="M${-20 - at * 9} ${y}q15-6 30 0${'t30 0'.repeat(10)}" fill="none" stroke="#fff" stroke-opacity="${0.26 - at * 0.05}" stroke-width="1.4"/>`,
  )
  return (
    `<defs><linearGradient id="sky" x2="0" y2="1"><stop stop-color="#1c1650"/><stop offset=".6" stop-color="#6d3f94"/><stop offset="1" stop-color="#ff9a8b"/></linearGradient>` +
    `<linearGradient id="sea" x2="0" y2="1"><stop stop-color="#b5619b"/><stop offset=".5" stop-color="#4a2f7d"/><stop offset="1" stop-color="#1c1650"/></linearGradient>${glow}</defs>` +
    `<rect width="260" height="200" fill="url(#sky)"/>${stars.join('')}<path transform="translate(-14 -4)" d="M32.9 19.9A15 15 0 1 1 23.9 39.1A13 13 0 0 0 32.9 19.9Z" fill="#fff1d6"/>` +
    `<rect y="196" width="260" height="${height - 196}" fill="url(#sea)"/>${waves.join('')}` +
    '<path d="M34 200q24-40 66-42 58-2 104 42Z" fill="#2b1d58"/><path d="M98 160v-18l16-13 16 13v18Z" fill="#4d3583"/><rect x="109" y="144" width="10" height="11" rx="2" fill="#ffe08a"/>'
  )
}
