// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { moments } from '~/core/moments'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { CoveredContext } from '../useShown'
import { StatusView } from './StatusView'

installFakePlatform()

test.each([
  ['nobody knows why', undefined, '网络连接错误'],
  ['the line is cut', new TransportError('connectionError'), '网络连接错误'],
  ['nobody answers', new TransportError('connectionTimeout'), '请求超时，请稍后重试'],
  ['the service refuses', new ApiError(400, '人物不存在'), '人物不存在'],
  ['the service is broken', new TransportError('badResponse', { status: 502 }), '服务器错误，请稍后重试'],
])('only the network is blamed for the network: %s', (_, error, words) => {
  render(<StatusView kind="error" error={error} />)
  expect(screen.getByText(words)).toBeTruthy()
  expect(screen.queryAllByText(/网络/).length > 0).toBe(words === '网络连接错误')
  expect(screen.getByRole('button', { name: '重新加载' })).toBeTruthy()
})

test.each([
  ['in front after an outage', 503, false, 1],
  ['under another page', 503, true, 0],
  ['in front after another failure', 500, false, 0],
])('a heartbeat that the service takes loads a page again: %s', async (_, status, covered, times) => {
  const retry = vi.fn()
  const error = new TransportError('badResponse', { status })
  render(
    <CoveredContext value={covered}>
      <StatusView kind="error" error={error} onButton={retry} />
    </CoveredContext>,
  )
  await moments.heartbeat.run()
  expect(retry).toHaveBeenCalledTimes(times)
})
