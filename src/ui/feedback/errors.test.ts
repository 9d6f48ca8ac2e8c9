import { expect, test, vi } from 'vitest'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { retryOutage } from '~/net/toldFailures'
import { errorToMessage, tellFailure } from './errors'
import { toastQueue } from './toast'

const unknown = '操作失败，请稍后重试'

test.each([
  [new ApiError(501, '余额不足'), '余额不足'],
  [new ApiError(400, ''), '请求失败'],
  [new TransportError('connectionError'), '网络连接失败，请检查网络设置'],
  [new DOMException('signal timed out', 'TimeoutError'), '请求超时，请稍后重试'],
  [new SyntaxError('Unexpected token'), '数据解析失败'],
  [new Error('加载系统消息失败'), '加载系统消息失败'],
  [new Error('Invalid state'), unknown],
  [new TypeError('Cannot read properties of undefined'), unknown],
  [new TypeError('Failed to fetch dynamically imported module: /js/a.js'), '网络连接失败，请检查网络设置'],
  [new Error('Unable to preload CSS for /js/a.css'), '网络连接失败，请检查网络设置'],
  ['text', unknown],
  [null, unknown],
])('%s is told as %s', (error, message) => expect(errorToMessage(error)).toBe(message))

test.each([
  [new ApiError(400, '含有敏感词'), '保存失败: ', '保存失败: 含有敏感词'],
  [new ApiError(400, '含有敏感词'), '保存失败，请稍后重试', '含有敏感词'],
  [new ApiError(400, ''), '保存失败，请稍后重试', '保存失败，请稍后重试'],
  [new ApiError(1011, '30'), '保存失败，请稍后重试', '保存失败，请稍后重试'],
  [new TransportError('connectionError'), '保存失败，请稍后重试', '保存失败，请稍后重试'],
  [
    new TransportError('connectionError'),
    '上传失败，请稍后重试：',
    '上传失败，请稍后重试：网络连接失败，请检查网络设置',
  ],
])('%s reads, on a page that says "%s": %s', (error, own, message) =>
  expect(errorToMessage(error, own)).toBe(message),
)

test('a failure is told once, however many hear of it, and a lost connection once for all requests', () => {
  vi.useFakeTimers()
  const toast = vi.spyOn(toastQueue, 'enqueue')
  const words = () => toast.mock.calls.map(([text]) => text)
  const refusal = new ApiError(400, '已处理')
  tellFailure(refusal, '撤销失败: ')
  tellFailure(refusal)
  const lose = (own?: string) => tellFailure(new TransportError('connectionError'), own)
  lose()
  lose()
  lose('保存失败: ')
  const LOST = '网络连接失败，请检查网络设置'
  expect(words()).toEqual(['撤销失败: 已处理', LOST, `保存失败: ${LOST}`])
  vi.useRealTimers()
})

test('of an outage the user reads once more only when they have asked for something themselves', () => {
  vi.useFakeTimers()
  const toast = vi.spyOn(toastQueue, 'enqueue')
  const outage = () => new TransportError('badResponse', { status: 503 })
  const fail = () => tellFailure(outage())
  const counts = [fail, () => retryOutage(outage(), fail), fail].map((next) => {
    vi.advanceTimersByTime(60_000)
    next()
    return toast.mock.calls.length
  })
  expect(counts).toEqual([1, 1, 2])

  const touched = new EventTarget()
  vi.stubGlobal('addEventListener', touched.addEventListener.bind(touched))
  retryOutage(outage(), fail)
  touched.dispatchEvent(new Event('click'))
  fail()
  fail()
  vi.unstubAllGlobals()
  expect(toast).toHaveBeenCalledTimes(3)
  vi.useRealTimers()
})
