import { currentEdition } from '~/core/editions'
import { glyphs } from '../art/glyphs.mjs'
import { mascot } from '../art/mascot.mjs'

type Filling = (name: string) => string

const fillings: Readonly<Record<string, Filling>> = {
  app: () => currentEdition().name,
  company: () => currentEdition().brand.texts.company,
  glyph: (name) => `<svg class="glyph" viewBox="0 0 24 24" aria-hidden="true">${glyphs[name] ?? ''}</svg>`,
  mascot: (mood) => mascot(mood as Parameters<typeof mascot>[0]),
}

/** Puts names and drawings in place of marks in a web page: `{{app}}`, `{{glyph heart}}`, `{{mascot happy}}`. */
export function fillIn(text: string, more: Readonly<Record<string, Filling>> = {}): string {
  const all = { ...fillings, ...more }
  return text.replace(/\{\{(\w+) ?([\w-]*)\}\}/g, (place, kind, name) =>
    kind in all ? fillIn(all[kind]?.(name) ?? '', more) : place,
  )
}
