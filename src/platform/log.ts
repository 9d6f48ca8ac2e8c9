type Level = 'info' | 'error'
type Sink = (level: Level, text: string, error?: unknown) => void

const env = import.meta.env as ImportMetaEnv | undefined
const toConsole: Sink = (level, text, error) => {
  if (level === 'error') console.warn(text, error ?? '')
  else console.info(text)
}
let sink: Sink | null = env?.DEV && env.MODE !== 'test' ? toConsole : null

/**
 * Writes a line for developers. A release build leaves out the calls, whose texts nobody would read. Secrets go in
 * through `masked`.
 */
/* @__NO_SIDE_EFFECTS__ */
export function log(text: string): void {
  sink?.('info', text)
}

log.error = (text: string, error?: unknown): void => {
  sink?.('error', text, error)
  if (error !== undefined) hearError(text, error)
}
/** Whether anyone reads the lines: spares the making of long ones. */
log.isRead = (): boolean => sink !== null

let hearError: (text: string, error: unknown) => void = () => {}

/** Hears of every failure that the app has caught and logged, in a release build too. */
export function onLoggedError(listener: (text: string, error: unknown) => void): void {
  hearError = listener
}

export function setLogSink(next: Sink | null): void {
  sink = next
}

/** A secret as its length. */
export function masked(secret: string | null | undefined): string {
  return secret ? `*${secret.length}` : 'none'
}
