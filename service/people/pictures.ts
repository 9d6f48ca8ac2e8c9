import type { Person } from './Person'

/** A portrait as SVG text. */
export function drawPortrait(person: Person, _age: number): string {
  return lettered([...person.nickname][0] ?? '', person.id)
}

export function drawPhoto(person: Person, number: number): string {
  return lettered('', person.id * 7 + number)
}

export function drawScene(key: string): string {
  return lettered('', [...key].reduce((sum, letter) => sum * 31 + letter.charCodeAt(0), 7) % 360)
}

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;' }

function lettered(letter: string, seed: number): string {
  const hue = (seed * 47) % 360
  const text = letter.replace(/[&<>]/g, (sign) => entities[sign] as string)
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 400"><defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="hsl(${hue} 80% 78%)"/><stop offset="1" stop-color="hsl(${hue + 40} 75% 62%)"/></linearGradient></defs><path fill="url(#g)" d="M0 0h400v400H0z"/><text x="200" y="265" font-size="180" font-family="sans-serif" text-anchor="middle" fill="#fff">${text}</text></svg>`
}
