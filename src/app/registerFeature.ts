import { resumable } from '~/core/resumable'
import { addPages, type PageSpec } from '~/navigation/pages'
import { addTouchActions, type TouchEffects } from '~/navigation/touchActions'

export interface Feature {
  readonly pages?: Readonly<Record<string, PageSpec>>
  /** The actions that the service's buttons and banners can start. */
  readonly touchActions?: TouchEffects
}

/** Adds the features for logged-in users. After a failure the next call tries again. */
export const registerMemberFeatures = resumable([
  async () => (await import('./memberFeatures')).memberFeatures.forEach(register),
])

/** Makes a feature's pages and actions known to the app and the service. */
export function register({ pages = {}, touchActions = {} }: Feature): void {
  addPages(pages)
  addTouchActions(touchActions)
}
