type Level = 'info' | 'error'
type Sink = (level: Level, text: string, error?: unknown) => void

const env = import.meta.env as ImportMetaEnv | undefined
const toConsole: Sink = (level, text, error) => {
  if (level === 'error') console.warn(text, error ?? '')
  else console.info(text)
}
let sink: Sink | null = env?.DEV && env.MODE !== 'test' ? toConsole : null

/** Writes a line for developers; a release build drops it. Secrets go in through `masked`. */
export const log = Object.assign((text: string) => sink?.('info', text), {
  error(text: string, error?: unknown): void {
    sink?.('error', text, error)
    if (error !== undefined) hearError(text, error)
  },
  /** Whether anyone reads the lines: spares the making of long ones. */
  isRead: () => sink !== null,
})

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
