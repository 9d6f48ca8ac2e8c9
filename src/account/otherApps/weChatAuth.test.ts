import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setAppForeground } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { weChatService } from '~/core/sdk/WeChatService'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { askedWeChat } from './askedWeChat'
import { weChatAuth } from './weChatAuth'

const toasts: string[] = []
vi.mock('~/ui/feedback/toast', () => ({ showToast: (text: string) => void toasts.push(text) }))
vi.mock('../reportEvent', () => ({ reportEvent: async () => {} }))

let phone: FakePlatform
let page: AbortController

beforeEach(async () => {
  toasts.length = 0
  page = new AbortController()
  phone = installFakePlatform({
    channels: { wechat_sdk: { registerApp: true, isWeChatInstalled: true, login: true } },
  })
  await weChatService.ensureRegistered()
})
afterEach(() => {
  page.abort()
  setAppForeground(true)
})

/** Sends the user to WeChat; gives the `state` by which WeChat's answer names its request. */
async function ask(purpose: 'login' | 'bind' = 'login') {
  const given = vi.fn()
  void weChatAuth.authorize(purpose, page.signal).then(given)
  const asked = phone.channels.calls.length
  await settled()
  setAppForeground(false)
  const states = phone.channels.calls
    .slice(asked)
    .filter(({ method }) => method === 'login')
    .map(({ args }) => (args as { state: string }).state)
  expect(states).toHaveLength(1)
  return { given, state: states[0] }
}
const settled = () => new Promise((resolve) => setTimeout(resolve))
async function answer(response: object) {
  weChatService.publish({ type: 1, errCode: 0, ...response })
  await settled()
}

test('only the answer to the very question counts', async () => {
  const { given, state } = await ask()
  await answer({ code: 'of somebody else', state: 'another' })
  await answer({ code: 'without a state' })
  await answer({ errCode: -2, state: 'another' })
  await answer({ type: 5, code: 'a payment', state })
  expect([given.mock.calls, toasts, weChatAuth.state]).toEqual([[], [], 'login'])
  await answer({ code: 'mine', state })
  expect(given).toHaveBeenCalledExactlyOnceWith('mine')
  expect(weChatAuth.state).toBeNull()
})

test('the next start waits only for an answer that has not come', async () => {
  await KeyValueStore.instance()
  const { state } = await ask()
  await answer({ code: 'mine', state })
  expect(askedWeChat.take()).toBe('')
  const open = await ask()
  expect(askedWeChat.take()).toBe(open.state)
})

test('who comes back without an answer can ask again; only the last question is still open', async () => {
  const first = await ask()
  expect(await weChatAuth.authorize('login', page.signal)).toBeNull()
  setAppForeground(true)
  await settled()
  expect(weChatAuth.state).toBeNull()
  const second = await ask('bind')
  expect(second.state).not.toBe(first.state)
  expect(first.given).toHaveBeenCalledWith(null)
  await answer({ code: 'late', state: first.state })
  expect(second.given).not.toHaveBeenCalled()
  setAppForeground(true)
  await answer({ code: 'mine', state: second.state })
  expect(second.given).toHaveBeenCalledExactlyOnceWith('mine')
  expect(toasts).toEqual([])
})

test('an answer that comes when the page has closed is for nobody', async () => {
  const { given, state } = await ask()
  page.abort()
  await answer({ code: 'late', state })
  expect(given).toHaveBeenCalledExactlyOnceWith(null)
  expect([toasts, weChatAuth.state]).toEqual([[], null])
})

test.each<['login' | 'bind', object, string]>([
  ['login', { errCode: -2 }, '已取消微信登录'],
  ['bind', { errCode: -2 }, '已取消微信授权'],
  ['login', { errCode: -4, errStr: '拒绝' }, '微信授权失败：拒绝'],
  ['login', { errCode: -4 }, '微信授权失败，请稍后重试'],
  ['login', { code: '' }, '微信授权成功，但未获取到登录凭证'],
  ['bind', { code: '' }, '微信授权成功，但未获取到绑定凭证'],
])('asked to %s, WeChat answers %o: %s', async (purpose, response, words) => {
  const { given, state } = await ask(purpose)
  await answer({ ...response, state })
  expect(given).toHaveBeenCalledExactlyOnceWith(null)
  expect(toasts).toEqual([words])
})
