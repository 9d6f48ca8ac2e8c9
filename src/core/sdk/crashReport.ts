import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import { currentEdition } from '../editions'

const CHANNEL = 'crash_report'
let initialised = false

/** Starts the crash-report service, which exists on Android only; a failure may be tried again. */
export async function initCrashReporting(): Promise<void> {
  if (initialised || isOhos()) return
  const appId = currentEdition().keys.crashReport
  try {
    await platform.channels.invoke(CHANNEL, 'init', { appId })
    initialised = true
    log(`Bugly 初始化成功, appId=${appId}`)
  } catch (error) {
    log.error('Bugly 初始化失败', error)
  }
}

/** Hands in an error that nobody caught. Before the user's consent it stays on the phone. */
export function postCaughtException(error: unknown): void {
  if (!initialised) return
  const { message, stack, name } = error instanceof Error ? error : new Error(String(error))
  platform.channels
    .invoke(CHANNEL, 'postCatchedException', {
      crash_message: message,
      crash_detail: stack ?? '',
      crash_type: name,
    })
    .catch((failure) => log.error('An error could not be reported', failure))
}

/** Crashes of a logged-in user are found by his id. */
export async function setCrashReportUserId(userId: string): Promise<void> {
  if (!initialised) return
  try {
    await platform.channels.invoke(CHANNEL, 'setUserId', { userId })
    log(`Bugly setUserId=${userId}`)
  } catch {
    // Nothing depends on it.
  }
}
