import { addPages, type PageSpec } from '~/navigation/pages'
import { addTouchActions, type TouchEffects } from '~/navigation/touchActions'

export interface Feature {
  readonly pages?: Readonly<Record<string, PageSpec>>
  /** What the service's buttons and banners can start. */
  readonly touchActions?: TouchEffects
}

let registering: Promise<void> | null = null

/** Whoever is logged in gets the other features. A failed fetch is tried again by the next call. */
export function registerMemberFeatures(): Promise<void> {
  registering ??= import('./memberFeatures').then(
    ({ memberFeatures }) => memberFeatures.forEach(register),
    (error) => {
      registering = null
      throw error
    },
  )
  return registering
}

/** Lets others and the service open what the feature has. */
export function register({ pages = {}, touchActions = {} }: Feature): void {
  addPages(pages)
  addTouchActions(touchActions)
}
