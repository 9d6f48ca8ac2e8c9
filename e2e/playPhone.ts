import type { Page } from 'playwright-core'

/** What the script of `playPhone` leaves in the page for the journey. */
interface PhoneWindow {
  phoneApp?: { postMessage(text: string): void; onmessage: ((event: { data: string }) => void) | null }
  heard: string[]
  say(message: object): void
}

/**
 * Plays the phone app around the page, which gives the page a port as Android or HarmonyOS does. `answers` holds the
 * phone's answers by channel and method, or by module and method; it has no others.
 */
export async function playPhone(
  page: Page,
  system: 'android' | 'ohos',
  answers: Record<string, unknown>,
): Promise<void> {
  await page.addInitScript(
    ([system, answers]) => {
      const phone = window as unknown as PhoneWindow
      phone.heard = []
      const hear = (text: string) => {
        const { id, channel, method, args } = JSON.parse(text)
        if (!method) return
        const name = channel === 'native_bridge' ? `${args.module}.${args.method}` : `${channel}.${method}`
        phone.heard.push(name)
        phone.say(
          name in answers ? { id, result: answers[name] } : { id, error: { code: 'not-implemented' } },
        )
      }
      if (system === 'android') {
        phone.phoneApp = { onmessage: null, postMessage: (text) => void setTimeout(hear, 5, text) }
        phone.say = (message) => phone.phoneApp?.onmessage?.({ data: JSON.stringify(message) })
        return
      }
      addEventListener('load', () => {
        const { port1, port2 } = new MessageChannel()
        port1.onmessage = ({ data }) => hear(data)
        phone.say = (message) => port1.postMessage(JSON.stringify(message))
        dispatchEvent(new MessageEvent('message', { data: 'phone', ports: [port2] }))
      })
    },
    [system, answers] as const,
  )
}

/** What the app has asked the phone for until now. */
export const heardByPhone = (page: Page): Promise<string[]> =>
  page.evaluate(() => (window as unknown as PhoneWindow).heard)

/** Lets the phone say something to the app by itself. */
export const sayToApp = (page: Page, message: object): Promise<void> =>
  page.evaluate((message) => (window as unknown as PhoneWindow).say(message), message)
