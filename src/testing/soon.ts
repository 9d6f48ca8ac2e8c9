import { vi } from 'vitest'

/** How long a check may need on a busy machine; the tests' own limits in `vite.config.ts` are longer. */
export const PATIENCE = 60_000

/** Waits until the check no longer throws, and gives its result. Every wait of a test is one of these. */
export const soon = <T>(check: () => T, { interval = 50 } = {}) =>
  vi.waitFor(check, { timeout: PATIENCE, interval })
