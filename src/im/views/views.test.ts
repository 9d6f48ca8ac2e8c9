import { describe, expect, test, vi } from 'vitest'
import { readAlertSwitches } from '~/core/alertSwitches'
import { askServiceTime } from '~/core/serviceClock'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import type { PermissionStatus } from '~/platform/Platform'
import type { ConversationPreview } from '../decode/buildConversationPreview'
import { TopActInfo, TopActSubInfo } from '../models/ChatHomeInfo'
import { conversationPeerUserId } from './conversationTexts'
import { helperTextOf } from './HelperEntryCard'
import { PermissionHintNotifier } from './PermissionHintNotifier'
import { pinnedCellsOf } from './PinnedFriendsBlock'
import { formatChatTime, formatEvidenceTime, formatMomentTime, formatRelativeTime } from './timeTexts'

const at = (text: string) => new Date(text).getTime()

describe('time texts', () => {
  const now = at('2026-06-18T12:00:00')
  test.each([
    [0, '刚刚'],
    [now + 5000, '刚刚'],
    [now - 59_999, '刚刚'],
    [now - 60_000, '1分钟前'],
    [now - 61_000, '2分钟前'],
    [now - 3_599_999, '60分钟前'],
    [now - 3_600_000, '11:00'],
    [at('2026-06-17T23:59:00'), '昨天 23:59'],
    [now - 600 * 3_600_000, '05-24 12:00'],
    [now - 601 * 3_600_000, '05-24'],
    [at('2025-12-31T23:59:00'), '2025-12-31 23:59'],
  ])('in lists: %d is %s', (time, text) => expect(formatRelativeTime(time, now)).toBe(text))

  test('for evidence only whole minutes count', () =>
    expect(formatEvidenceTime(now - 119_000, now)).toBe('1分钟前'))

  test('the minutes of last year do not count', () =>
    expect(formatRelativeTime(at('2025-12-31T23:55:00'), at('2026-01-01T00:10:00'))).toBe('昨天 23:55'))

  test('a phone whose clock is a day ahead counts from the time of the service', () => {
    const sent = Date.now() - 86_400_000
    askServiceTime()(sent)
    expect([formatRelativeTime(sent), formatChatTime(sent)]).toEqual([
      '刚刚',
      formatChatTime(sent, { now: sent }),
    ])
  })

  test('moments come with the time in China, and are shown in that of the phone', () => {
    const time = Date.UTC(2026, 5, 18, 1, 5)
    expect(formatMomentTime('2026-06-18 09:05:00', time)).toBe(formatChatTime(time, { now: time }))
  })

  test.each([
    [0, ''],
    [-1, ''],
    [at('2026-06-18T23:00:00'), '23:00'],
    [at('2026-06-18T00:00:00'), '00:00'],
    [at('2026-06-17T00:00:00'), '昨天 00:00'],
    [at('2026-06-12T00:00:00'), '星期五 00:00'],
    [at('2026-06-12T00:00:00') - 1, '2026年06月11日 23:59'],
  ])('in chats: %d is %s', (time, text) =>
    expect(formatChatTime(time, { pattern: 'yyyy年MM月dd日 HH:mm', now })).toBe(text),
  )
})

describe('rows', () => {
  const pinned = (count: number, unreadFrom = count) =>
    Array.from({ length: count }, (_, i) => ({
      conversation: { targetId: String(i), unreadCount: i >= unreadFrom ? 1 : 0 },
    })) as ConversationPreview[]
  const cells = (...given: Parameters<typeof pinnedCellsOf>) =>
    pinnedCellsOf(...given).map((cell) => ('conversation' in cell ? cell.conversation.targetId : cell))

  test('more than five pinned friends fold away behind a toggle that tells of news', () => {
    expect(cells(pinned(5), true)).toEqual(['0', '1', '2', '3', '4'])
    expect(cells(pinned(6, 5), false)).toEqual(['0', '1', '2', '3', { expanded: false, unread: true }])
    expect(cells(pinned(6, 3), true)).toEqual([
      '0',
      '1',
      '2',
      '3',
      { expanded: true, unread: false },
      '4',
      '5',
    ])
    expect(cells(pinned(6), false).at(-1)).toEqual({ expanded: false, unread: false })
  })

  test.each([
    ['8', 5, 5],
    ['app_x_1234', 0, 1234],
    ['1234', 0, 1234],
    ['somebody', 0, null],
    ['', 0, null],
  ])('the conversation %s belongs to %s', (targetId, cached, userId) =>
    expect(conversationPeerUserId(targetId, cached)).toBe(userId),
  )

  test('a helper with several messages shows the next each time; one without shows its title', () => {
    const receiveMessages = ['一', '二', '三'].map((title) => TopActSubInfo.make({ title }))
    const entry = TopActInfo.make({ type: 'RBHEALPER_TEXT', title: '助手', receiveMessages })
    expect([0, 1, 2, 3].map((turn) => helperTextOf(entry, turn).title)).toEqual(['一', '二', '三', '一'])
    expect(helperTextOf({ ...entry, receiveMessages: [] }, 4).title).toBe('助手')
    expect(helperTextOf({ ...entry, type: 'New' }, 1)).toEqual({ title: '助手', tipsInfo: null })
  })
})

describe('the permission hint', () => {
  function phone(name: 'android' | 'ohos', statuses: Record<'overlay' | 'notification', PermissionStatus>) {
    const platform = installFakePlatform({ name })
    vi.spyOn(platform.permissions, 'status').mockImplementation(async (kind) =>
      kind in statuses ? statuses[kind as 'overlay'] : 'granted',
    )
    const settings = vi.spyOn(platform.permissions, 'openAppSettings').mockResolvedValue(true)
    return { platform, settings, hint: new PermissionHintNotifier(new AbortController().signal) }
  }

  test('names the overlay first, then notifications, then nothing', async () => {
    const statuses: Record<'overlay' | 'notification', PermissionStatus> = {
      overlay: 'denied',
      notification: 'denied',
    }
    const { hint } = phone('android', statuses)
    const seen = []
    for (const granted of [null, 'overlay', 'notification'] as const) {
      if (granted) statuses[granted] = 'limited'
      await hint.refresh()
      seen.push(hint.state)
    }
    expect(seen).toEqual(['floatWindow', 'notification', null])
  })

  test('asks for no notifications where there are none', async () => {
    const { platform, hint } = phone('android', { overlay: 'granted', notification: 'permanentlyDenied' })
    platform.canNotify = false
    await hint.refresh()
    expect(hint.state).toBeNull()
  })

  test('stays away once it is closed, and an older look changes nothing', async () => {
    const { hint } = phone('android', { overlay: 'denied', notification: 'granted' })
    const looking = hint.refresh()
    hint.dismiss()
    await looking
    await hint.refresh()
    expect(hint.state).toBeNull()
  })

  test('a tap asks the system, whose settings open after a refusal only, and turns notifications on once they are allowed', async () => {
    vi.useFakeTimers()
    for (const answer of ['granted', 'permanentlyDenied'] as const) {
      const statuses: Record<'overlay' | 'notification', PermissionStatus> = {
        overlay: 'granted',
        notification: 'denied',
      }
      const { platform, settings, hint } = phone('android', statuses)
      vi.spyOn(platform.permissions, 'request').mockResolvedValue({ notification: answer })
      await hint.refresh()
      const opened = hint.open()
      await vi.advanceTimersByTimeAsync(600)
      await opened
      expect(settings).toHaveBeenCalledTimes(answer === 'granted' ? 0 : 1)
      expect((await readAlertSwitches()).outside).toBe(false)
      statuses.notification = 'granted'
      expect((await readAlertSwitches()).outside).toBe(true)
    }
    vi.useRealTimers()
  })

  test('HarmonyOS asks for notifications and opens the settings after a refusal only', async () => {
    vi.useFakeTimers()
    for (const agreed of [true, false]) {
      const { platform, hint } = phone('ohos', { overlay: 'granted', notification: 'denied' })
      const asked: string[] = []
      vi.spyOn(platform.channels, 'invoke').mockImplementation(async (channel) => {
        asked.push(channel)
        return agreed
      })
      await hint.refresh()
      const opened = hint.open()
      await vi.advanceTimersByTimeAsync(600)
      await opened
      expect(asked).toEqual(['native_ohos_notification', ...(agreed ? [] : ['native_bridge'])])
    }
    vi.useRealTimers()
  })
})
