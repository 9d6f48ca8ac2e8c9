import { type ComponentType, createElement, lazy } from 'react'

export type LoadPage<Props> = () => Promise<{ default: ComponentType<Props> }>

let retries = 0

/** The user wants another try: code that has not arrived is fetched anew. */
export function retryFailedPages(): void {
  retries++
}

/** Like React's own `lazy`, which remembers a failure for ever. */
export function lazyPage<Props extends object>(load: LoadPage<Props>): ComponentType<Props> {
  let madeAt = retries
  let failed = false
  const make = () =>
    lazy(() =>
      load().catch((error) => {
        failed = true
        throw error
      }),
    )
  let Loaded = make()
  // biome-ignore lint/correctness/noComponentHookFactories: made once for each page, not at each redraw
  return function LazyPage(props: Props) {
    if (failed && madeAt < retries) {
      failed = false
      madeAt = retries
      Loaded = make()
    }
    return createElement(Loaded as ComponentType<Props>, props)
  }
}
