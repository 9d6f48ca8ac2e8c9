import { type ComponentType, createElement } from 'react'

/** Stands in the page registry for a page that nobody has built yet, and shows its name instead. */
export function unbuilt(name: string): () => Promise<{ default: ComponentType<any> }> {
  return async () => {
    const { default: FeatureUnavailablePage } = await import('./FeatureUnavailablePage')
    return { default: () => createElement(FeatureUnavailablePage, { feature: name }) }
  }
}

/** The same for a main tab. */
export function unbuiltTab(name: string): () => Promise<{ default: ComponentType }> {
  return async () => {
    const { FeatureUnavailable } = await import('./FeatureUnavailablePage')
    return { default: () => createElement(FeatureUnavailable, { feature: name }) }
  }
}
