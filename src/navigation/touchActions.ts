import { parseDecimal } from '~/core/json'

/** Does what an action of the service asks for. `value` has no white space around it, and is "" when there is none. */
export type TouchEffect = (value: string, title: string) => unknown
/** The effects of actions, by the names that the service uses. */
export type TouchEffects = Readonly<Record<string, TouchEffect>>

const effects = new Map<string, TouchEffect>()

/** Makes a feature's actions known to the app, so that the service can start them. */
export function addTouchActions(added: TouchEffects): void {
  for (const [name, effect] of Object.entries(added)) {
    if (effects.has(name)) throw new Error(`Two features answer to ${name}`)
    effects.set(name, effect)
  }
}

export const findTouchAction = (name: string): TouchEffect | undefined => effects.get(name)
export const touchActionNames = (): readonly string[] => [...effects.keys()]

/** Makes an effect that needs a value: without one nothing happens. */
export const withText =
  (run: TouchEffect): TouchEffect =>
  (value, title) =>
    value && run(value, title)

/** Makes an effect that needs an id: nothing happens when the value is no whole number. */
export const withId =
  (run: (id: number) => unknown): TouchEffect =>
  (value) => {
    const id = parseDecimal(value)
    return id !== null && Number.isSafeInteger(id) && run(id)
  }
