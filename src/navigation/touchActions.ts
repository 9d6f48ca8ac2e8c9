import { parseDecimal } from '~/core/json'

/** Gets the value without white space around it; empty when there is none. */
export type TouchEffect = (value: string, title: string) => unknown
/** By the names that the service uses. */
export type TouchEffects = Readonly<Record<string, TouchEffect>>

const effects = new Map<string, TouchEffect>()

/** Joins what the service can start in a feature to the app. */
export function addTouchActions(added: TouchEffects): void {
  for (const [name, effect] of Object.entries(added)) {
    if (effects.has(name)) throw new Error(`Two features answer to ${name}`)
    effects.set(name, effect)
  }
}

export const findTouchAction = (name: string): TouchEffect | undefined => effects.get(name)
export const touchActionNames = (): readonly string[] => [...effects.keys()]

/** Does nothing without a value. */
export const withText =
  (run: TouchEffect): TouchEffect =>
  (value, title) =>
    value && run(value, title)

/** Does nothing when the value is no whole number. */
export const withId =
  (run: (id: number) => unknown): TouchEffect =>
  (value) => {
    const id = parseDecimal(value)
    return id !== null && Number.isSafeInteger(id) && run(id)
  }
