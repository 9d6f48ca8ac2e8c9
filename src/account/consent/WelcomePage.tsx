import { useEffect, useState } from 'react'
import { currentEdition } from '~/core/editions'
import { hasAgreedPrivacy } from '~/core/KeyValueStore'
import { fetchAhead } from '~/navigation/pages'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { Asset } from '~/ui/pictures/Asset'
import { showPrivacyDialog } from './PrivacyDialog'
import css from './WelcomePage.module.css'

interface Props {
  /** The rest of the start; false when the page has gone meanwhile. */
  startAfterConsent: (signal: AbortSignal) => Promise<boolean>
  /** Removes the launch picture, which would cover the dialogs. */
  hideSplashScreen: () => void
}

/** The first page of each run: asks once for consent to the privacy terms, then finishes the start. */
export function WelcomePage({ startAfterConsent, hideSplashScreen }: Props) {
  const [asking, setAsking] = useState(false)
  useEffect(() => {
    const page = new AbortController()
    const { signal } = page
    const askForConsent = async () => {
      setAsking(true)
      hideSplashScreen()
      fetchAhead('/login')
      const agreed = await showPrivacyDialog(() => startAfterConsent(signal), signal)
      if (!agreed && !signal.aborted) platform.quit()
    }
    const start = async () => {
      while (!signal.aborted) {
        try {
          await startAfterConsent(signal)
          return
        } catch (error) {
          log.error('初始化失败', error)
          hideSplashScreen()
          await showConfirmDialog('初始化失败，请重试', {
            confirmText: '重试',
            showCancel: false,
            dismissible: false,
            signal,
          })
        }
      }
    }
    void (hasAgreedPrivacy() ? start() : askForConsent())
    return () => page.abort()
  }, [startAfterConsent, hideSplashScreen])

  const { name, brand } = currentEdition()
  return (
    <main className={css.page}>
      {asking && (
        <div className={css.scene}>
          <Asset name={brand.assets.loginBackground} />
        </div>
      )}
      <Asset name={brand.assets.splash} width={96} height={96} />
      <h1 className={css.name}>{name}</h1>
    </main>
  )
}
