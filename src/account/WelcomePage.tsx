import { useEffect } from 'react'
import { currentEdition } from '~/core/editions'
import { KeyValueStore } from '~/core/KeyValueStore'
import { log } from '~/core/log'
import { platform } from '~/platform/current'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { Asset } from '~/ui/pictures/Asset'
import css from './WelcomePage.module.css'

interface Props {
  /** The rest of the start; false when the page has gone meanwhile. */
  startAfterConsent: (signal: AbortSignal) => Promise<boolean>
  /** Takes the launch picture away, so that the question can be seen. */
  hideSplashScreen: () => Promise<void>
}

/** The first page of each run: asks once for consent to the privacy terms, then finishes the start. */
export function WelcomePage({ startAfterConsent, hideSplashScreen }: Props) {
  useEffect(() => {
    const page = new AbortController()
    const { signal } = page
    const run = async () => {
      let question = '请阅读并同意《用户服务协议》和《隐私政策》后继续使用。'
      if (KeyValueStore.current.readBool('has_agreed_privacy')) {
        if (await tryStart()) return
        question = '初始化失败，请重试'
      }
      await hideSplashScreen()
      while (!signal.aborted) {
        const agreed = await showConfirmDialog(question, {
          title: '个人信息保护指引',
          confirmText: '同意',
          cancelText: '不同意并退出',
          dismissible: false,
          signal,
        })
        if (signal.aborted) return
        if (!agreed) {
          await KeyValueStore.current.remove('has_agreed_privacy')
          platform.quit()
          return
        }
        if (await tryStart()) return
        question = '初始化失败，请重试'
      }
    }
    const tryStart = async () => {
      try {
        await startAfterConsent(signal)
        return true
      } catch (error) {
        log.error('同意后的初始化失败', error)
        return false
      }
    }
    void run()
    return () => page.abort()
  }, [startAfterConsent, hideSplashScreen])

  const { name, brand } = currentEdition()
  return (
    <main className={css.page}>
      <Asset name={brand.assets.splash} width={96} height={96} />
      <h1 className={css.name}>{name}</h1>
    </main>
  )
}
