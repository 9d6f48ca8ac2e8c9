import { group, light, oval, path, pen } from '../people/svg'
import { heart } from '../style.mjs'

const id = (...colors: string[]) => colors.join('').replaceAll('#', 'c')

/** A ball on which light falls from the upper left. */
export function round(x: number, y: number, r: number, bright: string, dark: string): string {
  const name = id(bright, dark)
  return (
    `<defs><radialGradient id="${name}" cx=".35" cy=".3" r=".8"><stop stop-color="${bright}"/><stop offset="1" stop-color="${dark}"/></radialGradient></defs>` +
    oval(x, y, r, r, `url(#${name})`)
  )
}

/** A heart of this width around a point. */
export function heartAt(x: number, y: number, width: number, bright: string, dark: string): string {
  const name = `h${id(bright, dark)}`
  const scale = width / 84
  return (
    `<defs><linearGradient id="${name}" x1="0" y1="0" x2=".4" y2="1"><stop stop-color="${bright}"/><stop offset="1" stop-color="${dark}"/></linearGradient></defs>` +
    group(path(heart, `url(#${name})`), `translate(${x - 50 * scale} ${y - 48 * scale}) scale(${scale})`)
  )
}

export const bow = (x: number, y: number, scale: number, color: string): string =>
  group(
    path('M0 0C-10 -14 -26 -14 -26 -2S-10 12 0 0C10 12 26 10 26 -2S10 -14 0 0Z', color) +
      path('M-3 2L-14 22L-5 19L0 5L5 19L14 22L3 2Z', color) +
      pen('M-20 -4Q-12 -4 -6 -1M20 -4Q12 -4 6 -1', '#FFFFFF', 2, 0.5) +
      oval(0, 0, 5, 5, '#FFFFFF', 0.35),
    `translate(${x} ${y}) scale(${scale})`,
  )

/** A row of small pearls along a path. */
export const cord = (d: string, color: string): string =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="4" stroke-linecap="round" stroke-dasharray="0 8"/>`

export const star = (x: number, y: number, r: number, color: string, opacity = 1): string =>
  path(
    `M${x} ${y - r}Q${x + r * 0.14} ${y - r * 0.14} ${x + r} ${y}Q${x + r * 0.14} ${y + r * 0.14} ${x} ${y + r}Q${x - r * 0.14} ${y + r * 0.14} ${x - r} ${y}Q${x - r * 0.14} ${y - r * 0.14} ${x} ${y - r}Z`,
    color,
    `opacity="${opacity}"`,
  )

/** A soft round light, to put behind something. */
export const halo = (x: number, y: number, r: number, color: string, strength = 0.8): string => {
  const name = `l${id(color)}${Math.round(strength * 100)}`
  return `<defs>${light(name, color, strength)}</defs>${oval(x, y, r, r, `url(#${name})`)}`
}
