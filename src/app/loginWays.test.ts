import { beforeEach, expect, type MockInstance, onTestFinished, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { bindings } from '../../service/features/account/bindings'
import { deletions } from '../../service/features/account/deletions'
import { startWithService, type TestApp } from './testApp'
import { openOtherApps } from './testOtherApps'

// These tests log in by the other ways, from the tap on the first page to the service's session.

const read: string[] = []
/** Whether the user withdraws the deletion of the account. */
let withdraws = false
/** Whether the user agrees to the terms when asked. */
let agrees = false
vi.mock('~/ui/dialogs/showConfirmDialog', () => ({
  async showConfirmDialog(_: unknown, { title }: { title: string }) {
    read.push(title)
    return withdraws
  },
  async showRichConfirmDialog(title: string) {
    read.push(title)
    return agrees
  },
}))
vi.mock('~/platform/browser/isPhone', () => ({ isPhone: () => true }))

const { service, app } = await startWithService()
/** The next thing that the user does in another app, and the account that they use there. */
let does: { result: string; account?: string }

async function visit({ app: provider }: { app: string }) {
  if (!does.account) return does
  const headers = { 'content-type': 'application/json' }
  const body = JSON.stringify({ provider, account: does.account })
  const response = await fetch(`${service.url}api/authorize/code`, { method: 'POST', headers, body })
  return { ...does, code: ((await response.json()) as { data: { code: string } }).data.code }
}

const inWeChat = ['isWeChatInstalled', 'login']
await openOtherApps(
  app,
  {
    wechat_sdk: ['registerApp', ...inWeChat],
    native_wechat: ['initialize', ...inWeChat],
    carrier_login: ['setUp', 'isInitSuccess', 'checkVerifyEnable', 'preLogin', 'openAuthPage', 'dismiss'],
    native_huawei_quick_login: ['getQuickLoginAnonymousPhone', 'login'],
  },
  visit,
)
await app.phone.channels.invoke('native_wechat', 'initialize', { appId: 'local-wechat' })
let toast: MockInstance<TestApp['toastQueue']['enqueue']>
beforeEach(async () => {
  toast = vi.spyOn(app.toastQueue, 'enqueue')
  const { logoutLocally } = await import('~/account/session/logout')
  await logoutLocally()
  app.pageStack.go('/login')
  read.length = 0
})

/** A landing page whose user has agreed to the terms. */
async function landingPage(system: 'android' | 'ohos' = 'android') {
  const { LoginLandingNotifier } = await import('~/account/login/LoginLandingNotifier')
  app.phone.name = system
  const page = new AbortController()
  const login = new LoginLandingNotifier(page.signal)
  login.agreement.toggle()
  await login.prepare()
  /** Taps a button, and gives all that the user has read until the next tap is possible. */
  const run = async (tap: Way['tap'], next: typeof does) => {
    does = next
    read.length = 0
    toast.mockClear()
    login[tap]()
    expect(login.state.busy).toBe(true)
    await soon(() => expect(login.state.busy).toBe(false))
    return [...toast.mock.calls.map(([text]) => text), ...read]
  }
  return { run, leave: () => page.abort() }
}

const nickname = () => app.session.currentSessionProvider.state?.nickname
const path = () => app.pageStack.state.pages.at(-1)?.path

interface Way {
  name: string
  system?: 'ohos'
  tap: 'logInByWeChat' | 'logInByPhone' | 'logInByHuawei'
  /** An account that is let in, one that is banned, and one that is being deleted. */
  accounts: [known: string, banned: string, deleted: string]
  /** The words that the user reads after logging in, after giving up, and when the other app fails. */
  words: [done: string[], cancelled: string[], failed: string[]]
}
const phones: Way['accounts'] = ['13800000001', '13800001113', '13800001114']
const weChat: Omit<Way, 'name'> = {
  tap: 'logInByWeChat',
  accounts: ['xiaoman', 'banned', 'deleted'],
  words: [['微信登录成功！'], ['已取消微信登录'], ['微信授权失败：授权被拒绝']],
}

test.each<Way>([
  { name: 'WeChat', ...weChat },
  { name: 'WeChat on HarmonyOS', system: 'ohos', ...weChat },
  { name: 'the number of the card', tap: 'logInByPhone', accounts: phones, words: [[], [], []] },
  {
    name: "HarmonyOS's account",
    system: 'ohos',
    tap: 'logInByHuawei',
    accounts: phones,
    words: [[], ['已取消授权'], ['华为账号授权失败']],
  },
])('$name logs in', async ({ system, tap, accounts: [known, banned, deleted], words }) => {
  const { run, leave } = await landingPage(system)
  expect(await run(tap, { result: 'cancelled' })).toEqual(words[1])
  expect([nickname(), path()]).toEqual([undefined, '/login'])
  expect(await run(tap, { result: 'failed' })).toEqual(words[2])
  // A user who can't log in by the card's number types another one.
  expect(path()).toBe(tap === 'logInByPhone' ? '/phone-login' : '/login')
  expect(await run(tap, { result: 'agreed', account: banned })).toEqual(['账号已被封禁'])
  expect(await run(tap, { result: 'agreed', account: deleted })).toEqual(['温馨提示'])
  expect(nickname()).toBeUndefined()
  expect(await run(tap, { result: 'agreed', account: known })).toEqual(words[0])
  await soon(() => expect([nickname(), path()]).toEqual(['林小满', '/']))
  leave()
})

test('an account of WeChat stands for one user: a new one at first, or the one whom it is bound to', async () => {
  const { run, leave } = await landingPage()
  const { userIdProvider } = app.session
  const { logoutLocally } = await import('~/account/session/logout')
  const logIn = async (account: string) => {
    await run('logInByWeChat', { result: 'agreed', account })
    const user = userIdProvider.state
    await logoutLocally()
    return user
  }
  const stranger = await logIn('breeze')
  expect(service.world.person(stranger ?? 0)?.regComplete).toBe(false)
  expect(await logIn('breeze')).toBe(stranger)
  const chenYu = service.world.personByPhone('13800000002')?.id ?? 0
  bindings(service.world).bind('weixin', 'hill', chenYu)
  expect(await logIn('hill')).toBe(chenYu)
  leave()
})

test('a user who takes back that their account is to be deleted can log in again, by each way', async () => {
  const { run, leave } = await landingPage()
  withdraws = true
  const user = () => service.world.personByPhone('13800001114')?.id ?? expect.fail()
  onTestFinished(() => {
    withdraws = false
    deletions(service.world).begin(user())
  })
  await run('logInByWeChat', { result: 'agreed', account: 'deleted' })
  await soon(() => expect(toast).toHaveBeenCalledWith('撤回注销成功，请重新登录', expect.anything()))
  await run('logInByPhone', { result: 'agreed', account: '13800001114' })
  const { userIdProvider } = app.session
  expect(userIdProvider.state).toBe(user())
  leave()
})

test("WeChat's answer also logs in whose phone has ended the app while they were in WeChat", async () => {
  const before = await landingPage()
  await before.run('logInByWeChat', { result: 'silent', account: 'xiaoman' })
  before.leave()
  const { leave } = await landingPage()
  const { args } = app.phone.channels.calls.findLast(({ method }) => method === 'login') ?? expect.fail()
  const { state } = args as { state: string }
  const answer = await visit({ app: 'weixin' })
  app.phone.channels.emit('wechat_sdk_events', { ...answer, type: 1, errCode: 0, state })
  await soon(() => expect([nickname(), path()]).toEqual(['林小满', '/']))
  leave()
})

test('who has not agreed to the terms is asked, and not logged in without it', async () => {
  const { LoginLandingNotifier } = await import('~/account/login/LoginLandingNotifier')
  const login = new LoginLandingNotifier(new AbortController().signal)
  does = { result: 'agreed', account: phones[0] }
  login.logInByPhone()
  await soon(() => expect(read).toEqual(['请阅读并同意以下协议']))
  expect([login.state.busy, login.agreement.state]).toEqual([false, false])
  agrees = true
  onTestFinished(() => {
    agrees = false
  })
  login.logInByPhone()
  await soon(() => expect(app.session.isLoggedInProvider.state).toBe(true))
})
