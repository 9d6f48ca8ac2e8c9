type Level = 'info' | 'error'
type Sink = (level: Level, text: string, error?: unknown) => void

const env = import.meta.env as ImportMetaEnv | undefined
const toConsole: Sink = (level, text, error) => {
  if (level === 'error') console.warn(text, error ?? '', ...causesOf(error))
  else console.info(text)
}

/** Many browsers print an error without its cause, which names the field that could not be read. */
function causesOf(error: unknown): string[] {
  const cause = error instanceof Error ? error.cause : undefined
  return cause === undefined ? [] : [`\nCaused by ${cause}`, ...causesOf(cause)]
}
let sink: Sink | null = env?.DEV && env.MODE !== 'test' ? toConsole : null

/**
 * Writes a line for developers. A release build leaves out the calls, since nobody would read them. Secrets go through
 * `masked`.
 */
/* @__NO_SIDE_EFFECTS__ */
export function log(text: string): void {
  sink?.('info', text)
}

log.error = (text: string, error?: unknown): void => {
  sink?.('error', text, error)
  if (error !== undefined) hearError(text, error)
}
/** Whether anybody reads the lines, so that long ones are only made when they are read. */
log.isRead = (): boolean => sink !== null

let hearError: (text: string, error: unknown) => void = () => {}

/** Sets a function that gets every error that the app has caught and logged, in a release build too. */
export function onLoggedError(listener: (text: string, error: unknown) => void): void {
  hearError = listener
}

export function setLogSink(next: Sink | null): void {
  sink = next
}

/** Writes only the length of a secret. */
export function masked(secret: string | null | undefined): string {
  return secret ? `*${secret.length}` : 'none'
}
