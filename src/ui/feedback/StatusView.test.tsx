// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { moments } from '~/core/moments'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { CoveredContext } from '../useShown'
import { FailureText } from './FailureText'
import { StatusView } from './StatusView'
import { toastQueue } from './toast'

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

const refusal = new ApiError(501, '功能维护中')
test.each([
  ['page', () => <StatusView kind="error" error={refusal} message="加载失败，点击重试" />],
  ['sheet', () => <FailureText error={refusal} otherwise="加载失败，点击重试" />],
])(
  'a reason of the service stands in the place of what the %s says, and in no toast beside them',
  (_, View) => {
    const withdraw = vi.spyOn(toastQueue, 'withdraw')
    render(<View />)
    expect(screen.getByText('功能维护中')).toBeTruthy()
    expect(withdraw).toHaveBeenCalledWith('功能维护中')
  },
)

const answered = (status: number) => new TransportError('badResponse', { status })
test.each([
  ['in front after an outage', 'heartbeat', answered(503), false, 1],
  ['in front that a gateway has answered', 'heartbeat', answered(502), false, 1],
  ['in front among too many requests', 'heartbeat', answered(429), false, 1],
  ['under another page', 'heartbeat', answered(503), true, 0],
  ['in front after another failure', 'heartbeat', answered(500), false, 0],
  ['whose line was dead', 'networkBack', new TransportError('connectionTimeout'), true, 1],
] as const)('a page tries again by itself: one %s, at "%s"', async (_, moment, error, covered, times) => {
  const retry = vi.fn()
  render(
    <CoveredContext value={covered}>
      <StatusView kind="error" error={error} onButton={retry} />
    </CoveredContext>,
  )
  await moments[moment].run()
  expect(retry).toHaveBeenCalledTimes(times)
})
