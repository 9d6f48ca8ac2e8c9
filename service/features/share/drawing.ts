import { allEditions, type EditionRecord } from '~/core/editions'
import { portrait } from '../../../art/people/portrait'
import type { OpenCall } from '../../call'
import { ageOf, type Person } from '../../people/Person'
import type { World } from '../../world'

export const FONTS = 'PingFang SC, HarmonyOS Sans SC, Noto Sans SC, Noto Sans CJK SC, sans-serif'

/** Makes a text safe for a drawing: users write into their names what they like. */
export const escaped = (text: string) =>
  text.replace(/\p{Cc}/gu, '').replace(/[<>&"']/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** A person's portrait as a "data:" address: the uploaded picture, or else the painted one. */
export function portraitData(world: World, person: Person): string {
  const chosen = world.objects.get(person.headPic)
  if (chosen) return `data:${chosen.type};base64,${Buffer.from(chosen.bytes).toString('base64')}`
  const drawn = portrait(person.id, {
    sex: person.sex,
    age: ageOf(person, world.now()),
    ai: person.kind === 'ai',
  })
  return `data:image/svg+xml;base64,${Buffer.from(drawn).toString('base64')}`
}

/** Draws a round picture with a white edge. */
export const roundPicture = (address: string, x: number, y: number, radius: number, edge = 3) =>
  `<clipPath id="c${x}-${y}"><circle cx="${x}" cy="${y}" r="${radius}"/></clipPath>` +
  `<circle cx="${x}" cy="${y}" r="${radius + edge}" fill="#fff"/>` +
  `<image href="${address}" x="${x - radius}" y="${y - radius}" width="${2 * radius}" height="${2 * radius}" clip-path="url(#c${x}-${y})"/>`

/** The edition of the app from which a request comes. */
export const editionOf = ({ common }: Pick<OpenCall, 'common'>): EditionRecord => {
  const editions = allEditions()
  return editions.find(({ shortCode }) => shortCode === common.get('p')) ?? editions[0]!
}
