import { postCaughtException } from '~/core/sdk/crashReport'
import { log } from '~/platform/log'

const reported = new Set<string>()
const MOST = 50

/** Reports something odd in the messaging, like an error: each key once, and only a few in a run. */
export function reportDiagnostic(key: string, detail: string, title: string): void {
  log(`[诊断] ${title} | ${detail}`)
  if (reported.has(key) || reported.size >= MOST) return
  reported.add(key)
  postCaughtException(Object.assign(new Error(title), { name: 'Diagnostic', stack: detail }))
}
