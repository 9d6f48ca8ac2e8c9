import { setMaxListeners } from 'node:events'
import { afterAll, afterEach } from 'vitest'
import { PATIENCE } from './soon'

// So many things end with a login session that Node.js would take it for a leak.
setMaxListeners(0)

if ('document' in globalThis) {
  const { cleanup, configure } = await import('@testing-library/react')
  // Tests with a DOM wait for what they see. The whole page would hide what a failure says.
  configure({ asyncUtilTimeout: PATIENCE, getElementError: (message) => new Error(message ?? '') })
  afterEach(cleanup)
  endTimersWithWindow()
}

/** A window that closes takes its timers along. Those of Node.js go on, and would find no window any more. */
function endTimersWithWindow(): void {
  const running: unknown[] = []
  let isClosed = false
  for (const name of ['setTimeout', 'setInterval'] as const) {
    const start: (...args: any[]) => unknown = globalThis[name]
    const startHere = (...args: unknown[]) => !isClosed && running[running.push(start(...args)) - 1]
    Object.assign(globalThis, { [name]: startHere })
  }
  afterAll(() => {
    isClosed = true
    for (const timer of running) clearTimeout(timer as number)
  })
}
