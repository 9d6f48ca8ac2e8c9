import { beforeEach, describe, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import {
  currentSessionProvider,
  isLoggedInProvider,
  Session,
  userIdProvider,
  userTokenProvider,
} from '~/core/session'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { anna, ben } from '~/testing/sessions'
import { showToast } from '~/ui/feedback/toast'
import { PhoneLoginNotifier } from '../login/PhoneLoginNotifier'
import { FillInfoFormNotifier } from '../registration/FillInfoFormNotifier'
import { saveRefreshedImToken } from './imToken'
import { handleLoginResult, restoreLoginStateTask } from './loginState'
import { type Login, setLoginStarts } from './loginWork'
import { logout, logoutLocally } from './logout'
import { getUserInfo, saveLoginInfo } from './storedSession'

const { answered } = vi.hoisted(() => ({ answered: vi.fn<(step: string, answer: unknown) => unknown>() }))
vi.mock('~/net/sendApiRequest', () => ({
  sendApiRequest: ({ path }: { path: string }) => answered(path, answers[path] ?? null),
}))
vi.mock('~/ui/feedback/toast', () => ({ showToast: vi.fn() }))
vi.mock('~/navigation/navigation', () => ({ go: vi.fn() }))

const unfinished = { ...anna, regComplete: false }
const answers: Record<string, object> = {
  'user/acct/login/mobile': Session.write(anna),
  'user/acct/data/initInfo': { imToken: 'im-late', nickname: '小满' },
  'user/acct/data/updateImToken': { imToken: 'im-late' },
}

/** The services that have begun, each with its user: "messaging of 1". */
const started: string[] = []
const start =
  (name: string) =>
  async ({ session }: Login) => {
    started.push(`${name} of ${session.userId}`)
    await answered(`start of ${name}`, null)
  }
setLoginStarts(async () => {
  await answered('code', null)
  return { messaging: start('messaging'), heartbeat: start('heartbeat') }
})
const servicesSteps = ['code', 'start of messaging', 'start of heartbeat']

let page: AbortController

/** Flows that wait for answers. `steps` names the answers in order; those asked for in one turn are one step. */
const flows: { name: string; given?: () => unknown; run: () => unknown; steps: string[] }[] = [
  {
    name: 'login',
    run() {
      const login = new PhoneLoginNotifier(page.signal)
      login.setPhone('13800000001')
      login.setCode('1234')
      return login.loginByPhone()
    },
    steps: ['store', 'fingerprint', 'user/acct/login/mobile', 'store', ...servicesSteps],
  },
  {
    name: 'restore',
    given: () => saveLoginInfo(anna),
    run: restoreLoginStateTask,
    steps: servicesSteps,
  },
  {
    name: 'restore of an unfinished profile',
    given: () => saveLoginInfo(unfinished),
    run: restoreLoginStateTask,
    steps: ['store'],
  },
  {
    name: 'completion',
    given: () => handleLoginResult(unfinished),
    run: () => new FillInfoFormNotifier(null, page.signal).submitProfile(),
    steps: ['user/acct/data/initInfo', 'store', ...servicesSteps],
  },
  {
    name: 'refresh of the messaging token',
    given: () => handleLoginResult(unfinished),
    run: saveRefreshedImToken,
    steps: ['user/acct/data/updateImToken', 'store'],
  },
  {
    name: 'logout',
    given: () => handleLoginResult(unfinished),
    run: logout,
    steps: ['user/acct/login/logout', 'store'],
  },
  {
    name: 'local logout',
    given: async () => {
      await handleLoginResult(anna)
      await settled()
    },
    run: () => logoutLocally(),
    steps: ['store'],
  },
]

const settled = async () => {
  for (let turn = 0; turn < 5; turn++) await new Promise((done) => setTimeout(done))
}

/** Lists the steps from now on, and holds the answer to the step `heldStep` back until `release` is called. */
function watch(heldStep = -1) {
  const steps: string[] = []
  let turn = ''
  let release = () => {}
  let reached = () => {}
  const held = new Promise<void>((done) => (release = done))
  const isHeld = new Promise<void>((done) => (reached = done))
  answered.mockImplementation(async (step, answer) => {
    if (step !== turn) {
      steps.push(step)
      turn = step
      queueMicrotask(() => (turn = ''))
    }
    if (steps.length - 1 === heldStep) {
      reached()
      await held
    }
    return answer
  })
  return { steps, isHeld, release, stop: () => answered.mockImplementation(async (_, answer) => answer) }
}

beforeEach(async () => {
  answered.mockImplementation(async (_, answer) => answer)
  const { boxes } = installFakePlatform({
    channels: { sm_fraud: { getDeviceId: () => answered('fingerprint', 'f') } },
  })
  const open = boxes.open.bind(boxes)
  vi.spyOn(boxes, 'open').mockImplementation(async (name) => {
    const box = await open(name)
    // A written value can be read at once and is on the disk later, as on a phone.
    const written = async (writing: Promise<void>) =>
      void (await Promise.all([writing, answered('store', 0)]))
    return {
      ...box,
      put: (key, value) => written(box.put(key, value)),
      remove: (key) => written(box.remove(key)),
    }
  })
  KeyValueStore.reset()
  await KeyValueStore.instance()
  await logoutLocally()
  page = new AbortController()
  vi.mocked(showToast).mockReset()
})

describe.each(flows)('$name', ({ given, run, steps }) => {
  test('waits for what is held back below, and for nothing else', async () => {
    await given?.()
    const seen = watch()
    void run()
    await settled()
    page.abort()
    expect(seen.steps).toEqual(steps)
  })

  test.each(steps.map((step, index) => ({ step: `${index + 1}. ${step}`, index })))(
    'changes nothing for the next user when it ends late: $step',
    async ({ index }) => {
      await given?.()
      const late = watch(index)
      void run()
      await late.isHeld
      late.stop()

      await logoutLocally()
      started.length = 0
      await handleLoginResult(ben)
      vi.mocked(showToast).mockReset()
      await settled()
      late.release()
      await settled()

      expect([userTokenProvider.state, userIdProvider.state, isLoggedInProvider.state]).toEqual([
        's-ben',
        2,
        true,
      ])
      expect(currentSessionProvider.state).toEqual(ben)
      expect(getUserInfo()).toEqual(ben)
      expect(KeyValueStore.current.readString('im_token')).toBe('im-ben')
      expect(started).toEqual(['messaging of 2', 'heartbeat of 2'])
      expect(showToast).not.toHaveBeenCalled()
      page.abort()
    },
  )
})
