import { setMaxListeners } from 'node:events'
import { afterAll, afterEach, vi } from 'vitest'
import { PATIENCE } from './soon'

// Each file gets modules of its own, even where it shares its worker with other files.
vi.resetModules()
endWithFile()

// So many listeners end with a login session that Node.js would take them for a leak.
setMaxListeners(0)

// The locks of Node.js 24 hold for all files of tests at once, as if these were windows of one browser.
if (globalThis.navigator) Object.defineProperty(navigator, 'locks', { value: undefined, configurable: true })

// Tests with a DOM wait for what they see. A failure says only what was missing: the whole page would hide it.
if ('document' in globalThis) {
  const { cleanup, configure } = await import('@testing-library/react')
  configure({ asyncUtilTimeout: PATIENCE, getElementError: (message) => new Error(message ?? '') })
  afterEach(async () => {
    cleanup()
    // What fades away would still be there in the next test.
    const { layers } = await import('~/ui/layers')
    for (const { id } of layers.state.layers) layers.close(id)
    // biome-ignore lint/complexity/useLiteralKeys: the method is protected
    layers['patch']({ layers: [] })
  })
}

/**
 * Ends the timers that a file of tests has started. They would go on beside the next file, or find their window gone.
 */
function endWithFile(): void {
  const running: NodeJS.Timeout[] = []
  const { setTimeout, setInterval } = globalThis
  let hasEnded = false
  for (const start of [setTimeout, setInterval] as ((...args: any[]) => NodeJS.Timeout)[]) {
    const startHere = (...args: unknown[]) => {
      const timer = start(...args)
      if (hasEnded) clearTimeout(timer)
      else running.push(timer)
      return timer
    }
    Object.assign(globalThis, { [start.name]: startHere })
  }
  afterAll(async () => {
    hasEnded = true
    for (const timer of running) clearTimeout(timer)
    vi.useRealTimers()
    vi.unstubAllGlobals()
    await vi.dynamicImportSettled()
    Object.assign(globalThis, { setTimeout, setInterval })
  })
}
