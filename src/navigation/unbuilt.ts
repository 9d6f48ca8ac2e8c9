import { createElement } from 'react'
import { showToast } from '~/ui/feedback/toast'
import type { LoadView } from './pages'

/** In place of a page that nobody has built yet: shows its name, which may depend on what the page is given. */
export function unbuilt<Props extends object = any>(
  name: string | ((props: Props) => string),
): LoadView<Props> {
  return async () => {
    const { default: FeatureUnavailablePage } = await import('./FeatureUnavailablePage')
    const nameOf = typeof name === 'string' ? () => name : name
    return { default: (props) => createElement(FeatureUnavailablePage, { feature: nameOf(props) }) }
  }
}

/** The same for what opens without a page of its own. */
export async function unavailable(): Promise<undefined> {
  showToast('功能不可用')
}
