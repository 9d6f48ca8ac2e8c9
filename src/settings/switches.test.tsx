// @vitest-environment happy-dom

import { act, cleanup, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { readAlertSwitches } from '~/core/alertSwitches'
import { setAppForeground } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { userScope } from '~/core/userScope'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { handleChannelCodeAndClipboard } from '~/media/share/helpCodes'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { requestNotificationPermission } from '~/ui/permissions/requestNotificationPermission'
import MessageSettingsPage from './MessageSettingsPage'
import PrivacySettingsPage from './PrivacySettingsPage'

// The tests check that a switch has its effect, not only that it is saved.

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
afterEach(() => setAppForeground(true))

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
  await drawPage(<MessageSettingsPage />)
  expect(await heard()).toEqual({ vibrates: true, sounds: true, notifies: false })
  await tap('新消息震动提醒', 'switch')
  expect(await heard()).toEqual({ vibrates: false, sounds: true, notifies: false })
  await tap('站内新消息提醒', 'switch')
  expect(await heard()).toEqual({ vibrates: false, sounds: false, notifies: false })

  setAppForeground(false)
  await tap('站外新消息提醒', 'switch')
  expect(await heard()).toEqual({ vibrates: false, sounds: false, notifies: true })
  await tap('站外新消息提醒', 'switch')
  expect(await heard()).toEqual({ vibrates: false, sounds: false, notifies: false })
})

test.each([
  [/接受推送提醒/, MessageSettingsPage],
  [/通知权限/, PrivacySettingsPage],
])('where the browser has no notifications nobody is sent to look for a setting: %s', async (row, Page) => {
  const { permissions } = world.platform
  permissions.table.notification = 'permanentlyDenied'
  world.platform.canNotify = false
  await drawPage(<Page />)
  await tap(row)
  expect(world.toast).toHaveBeenCalledExactlyOnceWith('此浏览器不支持通知')
  expect([screen.queryByRole('dialog'), permissions.settingsOpened]).toEqual([null, 0])
})

test.each([
  [/接受推送提醒/, MessageSettingsPage],
  [/通知权限/, PrivacySettingsPage],
])(
  'whoever allows notifications hears of messages, unless they have switched that off: %s',
  async (row, Page) => {
    for (const on of ['true', 'false']) {
      world.platform.permissions.table.notification = 'denied'
      world.platform.permissions.answers.notification = 'granted'
      await drawPage(<Page />)
      await tap(row)
      world.platform.permissions.table.notification = 'granted'
      if (Page === PrivacySettingsPage) await drawPage(<MessageSettingsPage />)
      expect(isOn('站外新消息提醒')).toBe(on)
      if (on === 'true') await tap('站外新消息提醒', 'switch')
      cleanup()
    }
  },
)

test("whoever refuses notifications, and allows them in the phone's settings after all, hears of messages", async () => {
  const { permissions } = world.platform
  permissions.table.notification = 'denied'
  permissions.answers.notification = 'permanentlyDenied'
  await requestNotificationPermission()
  permissions.table.notification = 'granted'
  expect((await readAlertSwitches()).outside).toBe(true)
})

test('the phone hears which permission the user wants to change', async () => {
  const settings = vi.spyOn(world.platform.permissions, 'openAppSettings')
  await drawPage(<PrivacySettingsPage />)
  await tap(/相机权限/)
  expect(settings).toHaveBeenCalledExactlyOnceWith('camera')
})

test('no row is there to be tapped before it is known which rows stand above it', async () => {
  let answer = (_settings: object) => {}
  world.answers.set('settings', () => new Promise((done) => (answer = done)))
  await drawPage(<MessageSettingsPage />)
  expect(screen.queryAllByRole('switch')).toEqual([])
  await act(async () => answer({ showChatUp: true }))
  expect(screen.getAllByRole('switch').map(({ textContent }) => textContent)).toEqual([
    '自动搭讪',
    '新消息震动提醒',
    '站内新消息提醒',
    '站外新消息提醒',
  ])
})

test('the service greets nobody for the user once they have confirmed that', async () => {
  await drawPage(<MessageSettingsPage />)
  await tap('自动搭讪', 'switch')
  await tap('取消')
  expect([saved(), isOn('自动搭讪')]).toEqual([[], 'true'])
  await tap('自动搭讪', 'switch')
  await tap('确定')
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
  await drawPage(<PrivacySettingsPage />)
  await tap(/剪切板/, 'switch')
  expect(await isRead()).toBe(false)
  await tap(/剪切板/, 'switch')
  expect(await isRead()).toBe(true)
  vi.spyOn(KeyValueStore.current, 'write').mockRejectedValueOnce(new Error('disk is full'))
  await tap(/剪切板/, 'switch')
  expect(isOn(/剪切板/)).toBe('true')

  for (const name of [/等级/, /所在位置/, /隐身/, /个性化/]) await tap(name, 'switch')
  expect(saved()).toEqual([
    { hideLevel: 'True' },
    { hideLocation: 'True' },
    { hideHomepageTrace: 'True' },
    { personality: 'False' },
  ])
  world.answers.set('updateSettings', () => {
    throw new TransportError('connectionError')
  })
  for (const name of [/所在位置/, /个性化/]) await tap(name, 'switch')
  expect([isOn(/所在位置/), isOn(/个性化/)]).toEqual(['true', 'false'])
})

test('who shows their place again sees that they do, although the first answer is lost', async () => {
  const kept = { hideLocation: true }
  const isLost = vi.fn(() => false).mockReturnValueOnce(true)
  world.answers.set('settings', () => kept)
  world.answers.set('updateSettings', (changes) => {
    Object.assign(kept, changes)
    if (isLost()) throw new TransportError('connectionError')
  })
  await drawPage(<PrivacySettingsPage />)
  await tap(/所在位置/, 'switch')
  expect([kept, isOn(/所在位置/)]).toEqual([{ hideLocation: 'False' }, 'false'])
  expect(world.toast).not.toHaveBeenCalled()
})

test('a second choice about recommendations by taste counts also when its answers are lost', async () => {
  await drawPage(<PrivacySettingsPage />)
  await tap(/个性化/, 'switch')
  const kept = { personality: 'False' }
  world.answers.set('settings', () => kept)
  world.answers.set('updateSettings', (changes) => {
    Object.assign(kept, changes)
    throw new TransportError('connectionError')
  })
  await tap(/个性化/, 'switch')
  cleanup()
  await drawPage(<PrivacySettingsPage />)
  expect([kept.personality, isOn(/个性化/)]).toEqual(['True', 'true'])
})

test('who may not turn recommendations by taste on again finds them off the next time', async () => {
  world.answers.set('updateSettings', () => {})
  await drawPage(<PrivacySettingsPage />)
  await tap(/个性化/, 'switch')
  expect(isOn(/个性化/)).toBe('false')
  world.answers.set('updateSettings', () => {
    throw new ApiError(400, '稍后再试')
  })
  await tap(/个性化/, 'switch')
  expect(isOn(/个性化/)).toBe('false')
  cleanup()
  await drawPage(<PrivacySettingsPage />)
  expect(isOn(/个性化/)).toBe('false')
})

test('who wants no recommendations by taste finds that so, also where the service forgets it; the next user chooses anew', async () => {
  world.answers.set('updateSettings', () => {})
  await drawPage(<PrivacySettingsPage />)
  await tap(/个性化/, 'switch')
  cleanup()
  await drawPage(<PrivacySettingsPage />)
  expect(isOn(/个性化/)).toBe('false')
  cleanup()
  await logIn(9)
  world.answers.set('settings', () => ({ personality: true }))
  await drawPage(<PrivacySettingsPage />)
  expect(isOn(/个性化/)).toBe('true')
})
