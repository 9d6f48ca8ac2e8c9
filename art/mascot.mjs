import { brand, gradient, heart } from './style.mjs'

const stroke = (d, width = 4, paint = '#5A2320') =>
  `<path d="${d}" fill="none" stroke="${paint}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`
const dot = (x, y, r = 4) =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="#5A2320"/><circle cx="${x + r * 0.3}" cy="${y - r * 0.35}" r="${r * 0.34}" fill="#fff"/>`

const moods = {
  happy: dot(37, 41) + dot(63, 41) + stroke('M42 51Q50 60 58 51'),
  asleep:
    stroke('M31 42Q36 47 41 42M59 42Q64 47 69 42', 3.6) +
    `<ellipse cx="50" cy="54" rx="3.4" ry="4.4" fill="#5A2320"/>`,
  sad: dot(37, 42) + dot(63, 42) + stroke('M43 57Q50 50 57 57M30 33L38 30M70 33L62 30', 3.4),
  wink:
    dot(37, 41) +
    stroke('M58 42Q63 36 68 42', 3.8) +
    '<path d="M41 50Q50 52 59 50Q57 62 50 62T41 50Z" fill="#5A2320"/><path d="M45 58Q50 54 55 58Q53 62 50 62T45 58Z" fill="#FF8FA0"/>',
}

/** The mascot, a heart with a face, for the logo, empty pages and dialogs. It is drawn on 100 by 100. */
export function mascot(mood = 'happy', { id = 'm', colors = brand.tone, limbs = '' } = {}) {
  return (
    `<defs>${gradient(id, colors, 70)}</defs>${limbs}` +
    `<path d="${heart}" fill="url(#${id})"/>` +
    '<path d="M17 32C17 24 22 18 30 17" fill="none" stroke="#fff" stroke-opacity=".6" stroke-width="5" stroke-linecap="round"/>' +
    `<ellipse cx="27" cy="51" rx="6.5" ry="4" fill="#FF3B5F" opacity=".35"/><ellipse cx="73" cy="51" rx="6.5" ry="4" fill="#FF3B5F" opacity=".35"/>` +
    moods[mood]
  )
}

export const limb = (d) => stroke(d, 6, brand.full)
