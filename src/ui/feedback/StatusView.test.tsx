// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { StatusView } from './StatusView'

installFakePlatform()

test.each([
  ['nobody knows why', undefined, '网络连接错误'],
  ['the line is cut', new TransportError('connectionError'), '网络连接错误'],
  ['the service refuses', new ApiError(400, '人物不存在'), '人物不存在'],
  ['the service is broken', new TransportError('badResponse', { status: 502 }), '服务器错误，请稍后重试'],
])('only the network is blamed for the network: %s', (_, error, words) => {
  render(<StatusView kind="error" error={error} />)
  expect(screen.getByText(words)).toBeTruthy()
  expect(screen.queryAllByText(/网络/).length > 0).toBe(words === '网络连接错误')
  expect(screen.getByRole('button', { name: '重新加载' })).toBeTruthy()
})
