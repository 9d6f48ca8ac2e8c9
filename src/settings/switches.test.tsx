// @vitest-environment happy-dom
// First: it puts stand-ins in the place of modules that the others load.

import { act, cleanup, render, screen } from '@testing-library/react'
import type { ComponentType } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setAppForeground } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { userScope } from '~/core/userScope'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { handleChannelCodeAndClipboard } from '~/media/share/helpCodes'
import type { Page } from '~/navigation/Page'
import { PageContext } from '~/navigation/usePage'
import { TransportError } from '~/net/TransportError'
import { LayerHost } from '~/ui/LayerHost'
import MessageSettingsPage from './MessageSettingsPage'
import PrivacySettingsPage from './PrivacySettingsPage'

// What the user switches off on these pages stays off where it matters.

const pass = (ms = 300) => act(() => vi.advanceTimersByTimeAsync(ms))
const asked: [string, object][] = []

beforeEach(async () => {
  await takePhone()
  await logIn()
  await pass(1000)
  asked.length = 0
  world.asked = (name, body) => void asked.push([name, body])
  const kept: Record<string, unknown> = { showChatUp: true, redPacketMsg: true, personality: true }
  world.answers.set('settings', () => kept)
  world.answers.set('updateSettings', (changes) => void Object.assign(kept, changes))
})
afterEach(() => {
  cleanup()
  setAppForeground(true)
})

async function open(View: ComponentType) {
  const page = { key: 'p', path: '/settings', signal: userScope.signal } as Page
  render(
    <PageContext value={page}>
      <View />
      <LayerHost />
    </PageContext>,
  )
  await pass()
}
async function tap(name: string | RegExp, role = 'switch') {
  await act(async () => screen.getByRole(role, { name }).click())
  await pass()
}
const isOn = (name: string | RegExp) => screen.getByRole('switch', { name }).getAttribute('aria-checked')
const saved = () => asked.filter(([name]) => name === 'updateSettings').map(([, body]) => body)

test('a new message is told as the switches say', async () => {
  const { audio, notifications, vibration } = world.platform
  async function heard() {
    for (const player of audio.players) player.source = ''
    vibration.log.length = 0
    notifications.shown.clear()
    world.engine.receive({ targetId: '8', content: '在吗' })
    await pass(3000)
    const sounds = audio.players.some(({ source }) => source.includes('message'))
    return { vibrates: vibration.log.length > 0, sounds, notifies: notifications.shown.size > 0 }
  }
  await open(MessageSettingsPage)
  expect(await heard()).toEqual({ vibrates: true, sounds: true, notifies: false })
  await tap('新消息震动提醒')
  expect(await heard()).toEqual({ vibrates: false, sounds: true, notifies: false })
  await tap('站内新消息提醒')
  expect(await heard()).toEqual({ vibrates: false, sounds: false, notifies: false })

  setAppForeground(false)
  await tap('站外新消息提醒')
  expect(await heard()).toEqual({ vibrates: false, sounds: false, notifies: true })
  await tap('站外新消息提醒')
  expect(await heard()).toEqual({ vibrates: false, sounds: false, notifies: false })
})

test('nobody is greeted for the user once he has confirmed it', async () => {
  await open(MessageSettingsPage)
  await tap('自动搭讪')
  await tap('取消', 'button')
  expect([saved(), isOn('自动搭讪')]).toEqual([[], 'true'])
  await tap('自动搭讪')
  await tap('确定', 'button')
  expect([saved(), isOn('自动搭讪')]).toEqual([[{ redPacketMsg: 'False' }], 'false'])
})

test('the clipboard is not read without leave, and what others may know goes to the service', async () => {
  await KeyValueStore.current.write('ShowClipboardPermission', true)
  world.platform.channels.answer('native_bridge', 'channel.shouldReadClipboard', true)
  world.platform.clipboard.text = '#abc#'
  const isRead = async () => {
    await act(() => handleChannelCodeAndClipboard(userScope.signal))
    return asked.some(([, body]) => 'code' in body)
  }
  await open(PrivacySettingsPage)
  await tap(/剪切板/)
  expect(await isRead()).toBe(false)
  await tap(/剪切板/)
  expect(await isRead()).toBe(true)

  for (const name of [/等级/, /所在位置/, /隐身/, /个性化/]) await tap(name)
  expect(saved()).toEqual([
    { hideLevel: 'True' },
    { hideLocation: 'True' },
    { hideHomepageTrace: 'True' },
    { personality: 'False' },
  ])
  world.answers.set('updateSettings', () => {
    throw new TransportError('connectionError')
  })
  for (const name of [/所在位置/, /个性化/]) await tap(name)
  expect([isOn(/所在位置/), isOn(/个性化/)]).toEqual(['true', 'false'])
})
