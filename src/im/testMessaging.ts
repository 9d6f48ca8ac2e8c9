import { afterEach, beforeEach, vi } from 'vitest'
import { handleLoginResult, publishLoginState } from '~/account/session/loginState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { userScope } from '~/core/userScope'
import { FakeImEngine, type FakeImOptions } from '~/platform/fake/FakeImEngine'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { sessionOf } from '~/testing/sessions'
import { imManager } from './connection/IMManager'
import { conversationList } from './conversations/ConversationListNotifier'
import { start } from './start'

export const ME = 7

/** The surroundings of messaging in a test: the phone, its engine and a service that answers as told. */
export const world = {
  engine: null as unknown as FakeImEngine,
  platform: null as unknown as ReturnType<typeof installFakePlatform>,
  /** The service's answers, by the last word of the request's path. */
  answers: new Map<string, (body: object) => unknown>(),
  /** Called for each request, with the last word of its path. */
  asked: (_name: string, _body: object) => {},
  toast: vi.fn(),
}

vi.mock('~/net/sendApiRequest', () => ({
  sendApiRequest: async ({ path, body }: { path: string; body: object }) => {
    const name = path.split('/').at(-1) ?? ''
    world.asked(name, body)
    const answer = world.answers.get(name)
    if (!answer) throw new Error(`no answer to ${path}`)
    return answer(body)
  },
}))
vi.mock('~/ui/feedback/toast', async (original) => ({
  ...(await original<typeof import('~/ui/feedback/toast')>()),
  showToast: (text: string) => world.toast(text),
}))
vi.mock('~/navigation/navigation', () => {
  const top = { path: '/', signal: new AbortController().signal }
  return {
    go: vi.fn(),
    push: vi.fn(async () => {}),
    isCallPage: () => false,
    pageStack: {
      pages: [top],
      top,
      subscribe: () => () => {},
      onBack: () => () => {},
      returnTo: () => false,
      close() {},
    },
  }
})

export const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)

/** Starts the app on a new phone, whose engine misbehaves as told. */
export async function takePhone(options: FakeImOptions = {}): Promise<void> {
  world.engine = new FakeImEngine({ userId: String(ME), ...options })
  world.platform = installFakePlatform({ im: world.engine })
  KeyValueStore.reset()
  await KeyValueStore.instance()
  // The manager lives as long as the app, and here it has to forget the last phone's engine.
  Object.assign(imManager, { engine: null })
}

/** Logs in on the phone; an earlier user is logged out first. */
export async function logIn(userId = ME, sex = ''): Promise<void> {
  const session = sessionOf(userId, { sex })
  await handleLoginResult(session)
  const { signal } = userScope
  void start({ session, restored: false, signal })
}

/** The rows of the list of conversations: whose they are, with their previews. */
export const rows = () =>
  conversationList().state.conversations.map(({ conversation, previewText }) => [
    conversation.targetId,
    previewText,
  ])

const begun = Date.now()
let hours = 0

beforeEach(() => {
  // Each test begins an hour after the last, by both clocks: what was a moment ago in one test must not count in the
  // next.
  vi.useFakeTimers({ now: begun })
  vi.advanceTimersByTime(++hours * 3_600_000)
  world.toast.mockClear()
  world.answers.clear()
  world.answers.set('home', () => ({}))
  world.answers.set('userInfo', (body) => {
    const { friendId: userId } = body as { friendId: number }
    return { userId, nickname: `用户${userId}`, headPic: `${userId}.jpg` }
  })
})
afterEach(async () => {
  imManager.disconnect()
  userScope.end()
  publishLoginState(null, false)
  await vi.runOnlyPendingTimersAsync()
  vi.useRealTimers()
})
