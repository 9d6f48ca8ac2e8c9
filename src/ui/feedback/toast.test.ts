// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { tellWhileSlow } from './tellWhileSlow'
import { ToastQueue, toastQueue } from './toast'

beforeEach(() => {
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

test('toasts come one after the other, each for its own time', () => {
  const queue = new ToastQueue()
  const shown: string[] = []
  const start = Date.now()
  queue.subscribe((state) =>
    shown.push(
      `${Date.now() - start} ${state ? `${state.item.message}${state.visible ? '' : ' fades'}` : 'none'}`,
    ),
  )
  queue.enqueue('一', 2000)
  queue.enqueue('  ', 2000)
  queue.enqueue(' 二 ', 1000)
  // A text that already waits is not added again.
  for (const text of ['一', ' 二 ', '一']) queue.enqueue(text, 1000)
  vi.advanceTimersByTime(3100)
  // This toast is asked for while the one before it fades.
  queue.enqueue('三', 500)
  vi.runAllTimers()
  queue.enqueue('四', 500)
  expect(shown).toEqual([
    '0 一',
    '2000 一 fades',
    '2180  二 ',
    '3180  二  fades',
    '3360 三',
    '3860 三 fades',
    '4040 none',
    '4040 四',
  ])
})

test('a toast that is withdrawn makes room for the next at once', () => {
  const queue = new ToastQueue()
  for (const text of ['网络连接失败', '已保存', '网络连接失败']) queue.enqueue(text, 2000)
  vi.advanceTimersByTime(100)
  queue.withdraw('网络连接失败')
  vi.advanceTimersByTime(200)
  expect(queue.state).toMatchObject({ item: { message: '已保存' }, visible: true })
  vi.advanceTimersByTime(1900)
  expect(queue.state?.visible).toBe(true)
  vi.runAllTimers()
  expect(queue.state).toBeNull()
})

test('whoever has left the page before a wait begins reads nothing of it', () => {
  void tellWhileSlow(new Promise(() => {}), AbortSignal.abort())
  vi.advanceTimersByTime(1000)
  expect(toastQueue.state).toBeNull()
})

test('a toast that nobody could see waits for the user', () => {
  const queue = new ToastQueue()
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  queue.enqueue('已在别处登录', 2000)
  vi.advanceTimersByTime(60_000)
  hidden.mockReturnValue(false)
  document.dispatchEvent(new Event('visibilitychange'))
  vi.advanceTimersByTime(1900)
  expect(queue.state).toMatchObject({ item: { message: '已在别处登录' }, visible: true })
  vi.advanceTimersByTime(300)
  expect(queue.state).toBeNull()
})

test('of the many toasts of a night only the last ones are still to be read', () => {
  const queue = new ToastQueue()
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  for (let hour = 1; hour <= 40; hour++) {
    queue.enqueue(`消息${hour}`, 2000)
    vi.advanceTimersByTime(60_000)
  }
  const read = new Set<string | undefined>()
  queue.subscribe((toast) => read.add(toast?.item.message))
  hidden.mockReturnValue(false)
  document.dispatchEvent(new Event('visibilitychange'))
  vi.advanceTimersByTime(10_000)
  expect([...read]).toEqual(['消息1', '消息38', '消息39', '消息40', undefined])
})

test('words for a wait make room for any other toast', () => {
  const queue = new ToastQueue()
  queue.enqueue('加载中..', 60_000)
  queue.enqueue('消息发送失败', 2000)
  queue.enqueue('加载中..', 60_000)
  queue.enqueue('已保存', 2000)
  for (const message of ['消息发送失败', '已保存']) {
    vi.advanceTimersByTime(200)
    expect(queue.state).toMatchObject({ item: { message }, visible: true })
    vi.advanceTimersByTime(2000)
  }
})
