import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { KeyValueStore, sessionKeys } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import * as crashReport from '~/core/sdk/crashReport'
import {
  currentSessionProvider,
  isLoggedInProvider,
  sessionLoadedProvider,
  userIdProvider,
  userTokenProvider,
} from '~/core/session'
import { userScope } from '~/core/userScope'
import { serviceHub } from '~/net/ServiceHub'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { anna, ben } from '~/testing/sessions'
import { soon } from '~/testing/soon'
import { showToast } from '~/ui/feedback/toast'
import { changeSessionUser } from './changeSessionUser'
import { handleLoginResult, publishLoginState, restoreLoginStateTask } from './loginState'
import { type Login, setLoginStarts } from './loginWork'
import { logout, logoutLocally } from './logout'
import { buildRoute, shouldEnterFillInformation } from './postLoginRoute'
import { getUserInfo, saveLoginInfo } from './storedSession'

vi.mock('~/ui/feedback/toast', () => ({ showToast: vi.fn() }))
vi.mock('~/navigation/navigation', () => ({ go: vi.fn() }))

const started: Login[] = []
setLoginStarts(async () => ({
  broken: () => {
    throw new Error('no network')
  },
  messaging: (login) => started.push(login),
}))

const loginState = () => [
  userTokenProvider.state,
  userIdProvider.state,
  currentSessionProvider.state?.userId ?? null,
  isLoggedInProvider.state,
]

beforeEach(async () => {
  installFakePlatform()
  KeyValueStore.reset()
  await KeyValueStore.instance()
  publishLoginState(null, false)
  userScope.end()
  started.length = 0
})
afterEach(() => void vi.useRealTimers())

test('a stored session reads back as it was written', async () => {
  const session = { ...anna, newUser: true, inviteCode: 'AB 12', confirmSex: true, needInviteCode: '1' }
  await saveLoginInfo(session)
  expect(getUserInfo()).toEqual(session)
  expect(KeyValueStore.current.readString('new_user')).toBe('true')
  expect(buildRoute(null)).toBe('/fill-information?needInviteCode=1&inviteCode=AB%2012&confirmSex=true')
  await KeyValueStore.current.write('user_info', '{broken')
  expect(getUserInfo()).toBeNull()
})

test('the next start shows what the user has seen last, also after they have taken another name', async () => {
  await handleLoginResult(anna)
  await KeyValueStore.current.write('last_people', 'people')
  await changeSessionUser({ nickname: '安娜' })
  expect([getUserInfo()?.nickname, KeyValueStore.current.read('last_people')]).toEqual(['安娜', 'people'])
  await handleLoginResult(ben)
  expect(KeyValueStore.current.read('last_people')).toBeNull()
})

describe('login', () => {
  test('publishes the state and starts the services, whichever of them fails', async () => {
    expect(await handleLoginResult(anna)).toBe(true)
    expect(loginState()).toEqual(['s-anna', 1, 1, true])
    await soon(() => expect(started).toMatchObject([{ session: anna, restored: false }]))
  })

  test('with an unfinished profile gives a session that does not count as logged in', async () => {
    await handleLoginResult({ ...anna, regComplete: false })
    expect(loginState()).toEqual(['s-anna', 1, 1, false])
    expect(shouldEnterFillInformation(null)).toBe(true)
    expect(started).toEqual([])
  })

  test.each([
    [{ sessionId: '' }, '返回数据格式错误'],
    [{ userId: 0 }, '返回数据格式错误'],
    [{ userId: 9_007_199_254_740_992 }, 'userId 9007199254740992'],
  ])('refuses an answer with %j, and says why', async (wrong, reason) => {
    await expect(handleLoginResult({ ...anna, ...wrong })).rejects.toThrow(reason)
    expect(loginState()).toEqual([null, null, null, false])
  })

  test('that is overtaken by another one does nothing more', async () => {
    const [first, second] = await Promise.all([handleLoginResult(anna), handleLoginResult(ben)])
    expect([first, second]).toEqual([false, true])
    expect(loginState()).toEqual(['s-ben', 2, 2, true])
    await soon(() => expect(started).toHaveLength(1))
    expect(getUserInfo()?.userId).toBe(2)
  })
})

describe('restore', () => {
  test('takes up a complete session on the next turn', async () => {
    await saveLoginInfo(anna)
    await restoreLoginStateTask()
    expect(loginState()).toEqual(['s-anna', 1, 1, true])
    expect(sessionLoadedProvider.state).toBe(true)
    await soon(() => expect(started).toMatchObject([{ restored: true }]))
  })

  test('drops one with an unfinished profile', async () => {
    await saveLoginInfo({ ...anna, regComplete: false })
    await restoreLoginStateTask()
    expect(loginState()).toEqual([null, null, null, false])
    expect(KeyValueStore.current.read('session_id')).toBeNull()
  })

  test('that a logout overtakes starts nothing', async () => {
    await saveLoginInfo(anna)
    await restoreLoginStateTask()
    await logoutLocally()
    await new Promise((done) => setTimeout(done))
    expect(started).toEqual([])
  })
})

test('a slow logout tells of no expired session, and does not end that of the next user', async () => {
  await handleLoginResult(anna)
  let answer = () => {}
  vi.spyOn(serviceHub, 'ensureInitPhase1').mockReturnValue(
    new Promise((_, refuse) => {
      answer = () => refuse(new Error('late'))
    }),
  )
  const leaving = logout()
  // The service has ended the session before its answer arrives, and refuses what else the app asks.
  await logoutLocally('登录已过期')
  expect(showToast).not.toHaveBeenCalled()
  await handleLoginResult(ben)
  answer()
  await leaving
  expect(loginState()).toEqual(['s-ben', 2, 2, true])
  expect(getUserInfo()?.userId).toBe(2)
})

test('a logout waits half a second for calls that go on, and 2 s for a silent service', async () => {
  const stop = moments.activitiesEnd.add(() => new Promise(() => {}))
  await handleLoginResult(anna)
  vi.useFakeTimers()
  vi.spyOn(serviceHub, 'ensureInitPhase1').mockReturnValue(new Promise(() => {}))
  const leaving = logout()
  await vi.advanceTimersByTimeAsync(2499)
  expect(loginState()).toEqual(['s-anna', 1, 1, true])
  await vi.advanceTimersByTimeAsync(1)
  await leaving
  stop()
  expect(loginState()).toEqual([null, null, null, false])
})

test('a local logout runs once, forgets the session and keeps the phone number', async () => {
  const nameUser = vi.spyOn(crashReport, 'setCrashReportUserId')
  await handleLoginResult(anna)
  await KeyValueStore.current.write('phone_login_cache', '13800000001')
  const { signal } = userScope
  await Promise.all([logoutLocally('登录已过期'), logoutLocally('登录已过期')])
  expect(vi.mocked(showToast).mock.calls).toEqual([['登录已过期']])
  expect(signal.aborted).toBe(true)
  expect(loginState()).toEqual([null, null, null, false])
  expect(sessionKeys.filter((key) => KeyValueStore.current.read(key) !== null)).toEqual([])
  expect(KeyValueStore.current.read('phone_login_cache')).toBe('13800000001')
  // The phone's side also binds its pushes to that user.
  expect(nameUser.mock.calls).toEqual([[String(anna.userId)], ['']])
})

test('a window that learns late of its end leaves the login of the next user, in another window, alone', async () => {
  const phone = installFakePlatform()
  KeyValueStore.reset()
  await KeyValueStore.instance()
  await handleLoginResult(anna)
  const disk = phone.boxes.disk.get('user_data')
  disk?.set('session_id', ben.sessionId)
  await logoutLocally('您已在其它客户端登录')
  expect([disk?.get('session_id'), disk?.has('user_info'), phone.restarts]).toEqual(['s-ben', true, 1])
  expect(loginState()).toEqual([null, null, null, false])
})
