import { log } from '~/platform/log'

/**
 * Turns a call that answers by callback into a promise that always ends: with the answer, or with
 * `otherwise` when none came within `ms` or the call itself failed. Only the first answer counts; one that
 * comes after the time goes to `late`.
 *
 *     const allowed = await withTimeout<boolean>((answer) => phone.ask('camera', answer), 3000, false)
 */
export function withTimeout<T>(
  start: (answer: (value: T) => void) => unknown,
  ms: number,
  otherwise: T,
  late?: (value: T) => void,
): Promise<T> {
  return new Promise((resolve) => {
    let open: 'waiting' | 'timed out' | 'answered' = 'waiting'
    const timer = setTimeout(() => {
      open = 'timed out'
      resolve(otherwise)
    }, ms)
    const answer = (value: T) => {
      const was = open
      open = 'answered'
      clearTimeout(timer)
      if (was === 'waiting') resolve(value)
      else if (was === 'timed out') late?.(value)
    }
    const fail = (error: unknown) => {
      log.error('A call that answers by callback failed', error)
      if (open === 'waiting') answer(otherwise)
    }
    try {
      const started = start(answer)
      if (started instanceof Promise) started.catch(fail)
    } catch (error) {
      fail(error)
    }
  })
}
