import { glyphs } from '../../../art/glyphs.mjs'

const coin = (x: number, y: number, r: number) =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="#FFB020"/><circle cx="${x}" cy="${y}" r="${r * 0.76}" fill="#FFD45E"/><path d="M${x - r * 0.4} ${y - r * 0.1}a${r * 0.22} ${r * 0.22} 0 0 1 ${r * 0.4} 0a${r * 0.22} ${r * 0.22} 0 0 1 ${r * 0.4} 0q0 ${r * 0.3} ${-r * 0.4} ${r * 0.55}q${-r * 0.4} ${-r * 0.25} ${-r * 0.4} ${-r * 0.55}" fill="#FFF3C4"/>`

/** The places of the coins in the picture of each day: more coins from day to day. */
const heaps: Readonly<Record<string, readonly (readonly [x: number, y: number, r: number])[]>> = {
  1: [[20, 20, 12]],
  2: [
    [14, 23, 10],
    [26, 17, 10],
  ],
  3: [
    [12, 26, 9],
    [28, 26, 9],
    [20, 14, 9],
  ],
  4: [
    [11, 28, 8],
    [29, 28, 8],
    [20, 22, 9],
    [20, 10, 7],
  ],
  5: [
    [10, 29, 8],
    [30, 29, 8],
    [20, 29, 8],
    [14, 17, 8],
    [26, 17, 8],
  ],
  6: [
    [9, 31, 7.5],
    [31, 31, 7.5],
    [20, 31, 7.5],
    [14, 20, 7.5],
    [26, 20, 7.5],
    [20, 9, 7.5],
  ],
}

const chest = `<circle cx="20" cy="20" r="19" fill="#FFE9B8"/>${coin(13, 12, 6)}${coin(27, 12, 6)}${coin(20, 9, 7)}<g transform="translate(6 8) scale(1.16)" fill="#FF7A45" stroke="#9A3412" stroke-width="1.4" stroke-linejoin="round">${glyphs.gift}</g>`

const frame = (width: number, height: number, scale: number, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width * scale}" height="${height * scale}" viewBox="0 0 ${width} ${height}">${body}</svg>`

const doubling = `<defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="#E8480C"/><stop offset="1" stop-color="#FFA53D"/></linearGradient></defs>
<rect width="300" height="240" fill="url(#g)"/>
<g fill="#fff" opacity=".1">${Array.from({ length: 12 }, (_, i) => `<path d="M150 190L136 -80H164Z" transform="rotate(${i * 30} 150 190)"/>`).join('')}</g>
${coin(70, 196, 26)}${coin(230, 196, 26)}${coin(112, 178, 32)}${coin(188, 178, 32)}${coin(150, 196, 38)}${coin(46, 136, 10)}${coin(256, 130, 12)}${coin(84, 120, 7)}`

/** Draws the reward of a day, or the offer to double coins; null for another name. */
export function drawWelfare(name: string): string | null {
  if (name === 'doubling') return frame(300, 240, 3, doubling)
  if (name === 'day-7') return frame(40, 40, 4, chest)
  const day = name.replace('day-', '')
  const heap = Object.hasOwn(heaps, day) ? heaps[day] : undefined
  return heap ? frame(40, 40, 4, heap.map(([x, y, r]) => coin(x, y, r)).join('')) : null
}
