import { createElement } from 'react'
import { showToast } from '~/ui/feedback/toast'
import type { LoadView } from './pages'

/** In place of a page that nobody has built yet: shows its name. */
export function unbuilt(name: string): LoadView<any> {
  return async () => {
    const { default: FeatureUnavailablePage } = await import('./FeatureUnavailablePage')
    return { default: () => createElement(FeatureUnavailablePage, { feature: name }) }
  }
}

/** The same for a main tab. */
export function unbuiltTab(name: string): LoadView<object> {
  return async () => {
    const { FeatureUnavailable } = await import('./FeatureUnavailablePage')
    return { default: () => createElement(FeatureUnavailable, { feature: name }) }
  }
}

/** The same for what opens without a page of its own. */
export async function unavailable(): Promise<undefined> {
  showToast('功能不可用')
}
