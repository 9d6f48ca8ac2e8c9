import { isOhos, platform } from '~/platform/current'
import { log, onLoggedError } from '~/platform/log'
import { currentEdition } from '../editions'
import { isFetchFailure } from '../isFetchFailure'

const CHANNEL = 'crash_report'
/** The most errors that one run reports, so that a loop of failures doesn't go on for ever. */
const MOST = 100
const expected = new Set(['ApiError', 'TransportError', 'ChannelError', 'PlaybackBlockedError'])

let initialised = false
const reported = new Set<string>()

/** Starts the crash-report service, which exists on Android only; a failure may be tried again. */
export async function initCrashReporting(): Promise<void> {
  if (initialised || isOhos()) return
  const appId = currentEdition().keys.crashReport
  try {
    await platform.channels.invoke(CHANNEL, 'init', { appId })
    initialised = true
    onLoggedError((text, caught) => postCaughtException(caught, text))
    log(`Bugly 初始化成功, appId=${appId}`)
  } catch (error) {
    log.error('Bugly 初始化失败', error)
  }
}

/**
 * Reports an error, whether it was caught or not; `context` says what it has made impossible. Each error is reported
 * once a run, and none before the user's consent.
 */
export function postCaughtException(error: unknown, context = ''): void {
  if (!initialised || isExpected(error)) return
  const { message, stack = '', name } = error instanceof Error ? error : new Error(String(error))
  const detail = context ? `${context}\n${stack}` : stack
  const key = `${name}: ${message}\n${detail}`
  if (reported.has(key) || reported.size >= MOST) return
  reported.add(key)
  platform.channels
    .invoke(CHANNEL, 'postCatchedException', {
      crash_message: message,
      crash_detail: detail,
      crash_type: name,
    })
    .catch((failure) => log.error('An error could not be reported', failure))
}

/** Names of errors by which a browser tells of a cancelled request, a refusal, a lost line or a full disk. */
const refusals = new Set([
  ...['AbortError', 'TimeoutError', 'NetworkError'],
  ...['NotAllowedError', 'SecurityError', 'QuotaExceededError'],
])

/**
 * Whether an error is no fault of the app: the service refuses, the line is gone, or the browser or the phone forbids
 * something.
 */
function isExpected(error: unknown): boolean {
  if (error instanceof DOMException) return refusals.has(error.name)
  return error instanceof Error && (isFetchFailure(error) || expected.has(error.name))
}

/** Names the logged-in user in crash reports. */
export async function setCrashReportUserId(userId: string): Promise<void> {
  if (!initialised) return
  try {
    await platform.channels.invoke(CHANNEL, 'setUserId', { userId })
    log(`Bugly setUserId=${userId}`)
  } catch {
    // Crash reports without the user's name will do.
  }
}
