import { vi } from 'vitest'
import type { TestApp } from './testApp'

/**
 * Lets the browser's stand-ins play other apps of the phone, for these methods of its channels. `visit` plays the user:
 * it gets the message to the other app, and returns what the other app's page would answer.
 */
export async function openOtherApps(
  { phone }: Pick<TestApp, 'phone'>,
  channels: Readonly<Record<string, readonly string[]>>,
  visit: (question: any) => Promise<unknown>,
): Promise<void> {
  const { BrowserChannels } = await import('~/platform/browser/channels/BrowserChannels')
  const { channelTable } = await import('~/platform/browser/channels/channelTable')
  vi.stubGlobal('document', { ...document, title: '' })

  const openApp = async (_: object, question: object) => {
    phone.lifecycle.emit('inactive', 'hidden', 'paused')
    const comeBack = () => phone.lifecycle.emit('hidden', 'inactive', 'resumed')
    return { answer: visit(question).finally(comeBack) }
  }
  const { inBrowser: addresses } = (await import('~/core/buildSettings')).buildSettings
  const host = Object.assign({}, phone, { device: phone.device, openApp, addresses })
  const apps = new BrowserChannels(channelTable, host)
  for (const [channel, methods] of Object.entries(channels)) {
    apps.events(`${channel}_events`, (event) => phone.channels.emit(`${channel}_events`, event))
    for (const method of methods) {
      phone.channels.answer(channel, method, (args) => apps.invoke(channel, method, args))
    }
  }
  const { weChatService } = await import('~/core/sdk/WeChatService')
  await weChatService.ensureRegistered()
}
