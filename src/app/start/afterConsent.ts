import { KeyValueStore } from '~/core/KeyValueStore'
import { sessionLoadedProvider, startupFinishedProvider } from '~/core/session'
import { withTimeout } from '~/core/withTimeout'
import { isOhos } from '~/platform/current'
import { log } from '~/platform/log'
import { lateInitSdkManager } from './LateInitSdkManager'
import { lateInit, notForEver } from './lateInit'
import { hideSplashScreen } from './splash'

const SESSION_LOAD_MS = 5000

/**
 * Runs the second part of the start, after the user has accepted the privacy terms. Rejects when a step has failed, and
 * may then be run again.
 */
export async function startAfterConsent(): Promise<void> {
  await KeyValueStore.current.write('has_agreed_privacy', true)
  await lateInit()
  hideSplashScreen()
  if (isOhos()) await notForEver(lateInitSdkManager.reportOaidSourceOnce())
  startupFinishedProvider.set(true)
  await waitForSessionLoaded()
}

/** Resolves when the stored session has been restored, or after 5 s. */
async function waitForSessionLoaded(): Promise<void> {
  if (sessionLoadedProvider.state) return
  let stop = () => {}
  const loaded = await withTimeout<boolean>(
    (answer) => {
      stop = sessionLoadedProvider.subscribe((isLoaded) => isLoaded && answer(true))
    },
    SESSION_LOAD_MS,
    false,
  )
  stop()
  if (!loaded) log.error('等待会话恢复超时')
}
