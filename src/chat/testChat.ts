import { afterEach, beforeEach, vi } from 'vitest'
import { handleLoginResult, publishLoginState } from '~/account/session/loginState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { Session } from '~/core/session'
import { userScope } from '~/core/userScope'
import { imManager } from '~/im/connection/IMManager'
import type { ChatMessage } from '~/im/models/ChatMessage'
import { ChatUser } from '~/im/models/ChatUser'
import { receiveMessage } from '~/im/receive/receiveMessage'
import { ApiError } from '~/net/ApiError'
import { FakeImEngine } from '~/platform/fake/FakeImEngine'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { MessageDetailModel } from './models/MessageDetailModel'
import { SendMsgBean } from './models/SendMsgBean'
import type { ChatDetailNotifier } from './state/ChatDetailNotifier'
import type { ChatEffect } from './state/ChatDetailState'
import { chatDetail } from './state/chatDetail'

export const ME = 7
export const PEER = '8'
export const ROBOT = '1000000001'

/** What surrounds the chats of a test: a service that answers as told, a messaging engine and an upload. */
export const world = {
  /** What messages went through: "upload", the last word of each check's path, "im". */
  steps: [] as string[],
  /** The bodies of the checks. */
  bodies: [] as Record<string, unknown>[],
  effects: [] as ChatEffect[],
  toast: vi.fn(),
  upload: (): string | null | Promise<string | null> => 'user/message/7/file',
  /** By the last word of the path. */
  answers: new Map<string, (body: object) => unknown>(),
  engine: null as unknown as FakeImEngine,
}

vi.mock('~/net/sendApiRequest', () => ({
  sendApiRequest: async ({ path, body }: { path: string; body: Record<string, unknown> }) => {
    const name = path.split('/').at(-1) ?? ''
    if (name.startsWith('send')) {
      world.steps.push(name)
      world.bodies.push(body)
    }
    const answer = world.answers.get(name)
    if (!answer) throw new Error(`no answer to ${path}`)
    return answer(body)
  },
}))
vi.mock('~/media/upload/ObjectStorageUploader', () => ({
  ObjectStorageUploader: class {
    async uploadFile() {
      world.steps.push('upload')
      return world.upload()
    }
  },
}))
vi.mock('~/ui/feedback/toast', () => ({ showToast: (text: string) => world.toast(text) }))
vi.mock('~/navigation/navigation', () => ({ go: vi.fn() }))

export const refuse =
  (code: number, message = '', data = {}) =>
  () => {
    throw new ApiError(code, message, data)
  }
export const allow =
  (fields: Partial<SendMsgBean> = {}) =>
  () =>
    SendMsgBean.write(SendMsgBean.make(fields))
export const describeChat =
  (fields: Partial<MessageDetailModel> = {}) =>
  () =>
    MessageDetailModel.write(
      MessageDetailModel.make({
        user: ChatUser.make({ userId: ME, nickname: '我', vip: true }),
        friendUser: ChatUser.make({ userId: 8, nickname: '她' }),
        ...fields,
      }),
    )

export const settle = (ms = 50) => vi.advanceTimersByTimeAsync(ms)

export async function openChat(targetId = PEER): Promise<ChatDetailNotifier> {
  const chat = chatDetail(targetId)
  chat.subscribe(() => {})
  chat.effects.listen((effect) => world.effects.push(effect))
  await settle()
  return chat
}

export const last = (chat: ChatDetailNotifier) => chat.state.messages.at(-1) as ChatMessage
export const storedWith = (targetId = PEER) => world.engine.store.history('private', targetId, 0, 1000)

export async function logIn(userId = ME, sex = 'Male'): Promise<void> {
  await handleLoginResult(
    Session.make({ sessionId: `s${userId}`, userId, imToken: `t${userId}`, regComplete: true, sex }),
  )
  const connected = imManager.connect()
  await settle(1000)
  await connected
}

beforeEach(async () => {
  vi.useFakeTimers()
  world.toast.mockClear()
  world.effects = []
  world.steps = []
  world.bodies = []
  world.upload = () => 'user/message/7/file'
  world.answers.clear()
  world.answers.set('basic', describeChat())
  world.answers.set('home', () => ({}))
  world.answers.set('initMsg', () => null)
  for (const name of ['sendMsg', 'sendPic', 'sendVoice', 'sendDice', 'sendFinger']) {
    world.answers.set(name, allow({ msgId: `m-${name}` }))
  }
  const engine = new FakeImEngine({ userId: String(ME) })
  const send = engine.send.bind(engine)
  engine.send = (...args) => {
    world.steps.push('im')
    return send(...args)
  }
  world.engine = engine
  installFakePlatform({ im: engine })
  KeyValueStore.reset()
  await KeyValueStore.instance()
  // The manager lives as long as the app: each test gets a new app.
  Object.assign(imManager, { engine: null })
  imManager.onMessageReceived(receiveMessage)
  await logIn()
})
afterEach(async () => {
  imManager.disconnect()
  userScope.end()
  publishLoginState(null, false)
  await vi.runOnlyPendingTimersAsync()
  vi.useRealTimers()
})
