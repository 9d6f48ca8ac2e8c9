import { expect, test } from 'vitest'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { errorToMessage } from './errors'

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
