import { showPrivacyDialog } from '~/account/consent/PrivacyDialog'
import { hasAgreedPrivacy } from '~/core/KeyValueStore'
import { fetchAhead } from '~/navigation/pages'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { startAfterConsent } from './afterConsent'
import { hideSplashScreen, removeSplash } from './splash'
import { startApp } from './startApp'

/** The time after which the preparations begin. Nobody has read the question for the consent by then. */
const PREPARE_MS = 200

/** Begins every run: asks once for the consent to the privacy terms, and starts the app. */
export async function begin(isFirstStart: boolean): Promise<void> {
  try {
    if (!isFirstStart) {
      await startApp()
      if (hasAgreedPrivacy()) return await startAfterConsent()
    }
    await askForConsent()
  } catch (error) {
    log.error('初始化失败', error)
    removeSplash()
    hideSplashScreen()
    await showConfirmDialog('初始化失败，请重试', {
      confirmText: '重试',
      showCancel: false,
      dismissible: false,
    })
    await begin(false)
  }
}

async function askForConsent(): Promise<void> {
  removeSplash()
  hideSplashScreen()
  setTimeout(prepare, PREPARE_MS)
  const agreed = await showPrivacyDialog(async () => {
    await startApp()
    await startAfterConsent()
    return true
  })
  if (!agreed) platform.quit()
  else if (!hasAgreedPrivacy()) throw new Error('The question for the consent has failed')
}

async function prepare(): Promise<void> {
  try {
    await startApp()
    fetchAhead('/login')
  } catch (error) {
    log.error('The start goes on with the consent', error)
  }
}
