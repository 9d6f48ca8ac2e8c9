import { vi } from 'vitest'

/** How long a check may take on a busy machine. The limits for whole tests, in `vite.config.ts`, are longer. */
export const PATIENCE = 60_000

/** Waits until the check no longer throws, and gives its result. Tests wait with this function alone. */
export const soon = <T>(check: () => T, { interval = 50 } = {}) =>
  vi.waitFor(check, { timeout: PATIENCE, interval })
