import { beforeEach, vi } from 'vitest'
import type { ChatMessage } from '~/im/models/ChatMessage'
import { ChatUser } from '~/im/models/ChatUser'
import { logIn as logInToMessaging, ME, world as messaging, pass, takePhone } from '~/im/testMessaging'
import { ApiError } from '~/net/ApiError'
import { markAsTold } from '~/net/toldFailures'
import type { FakeImOptions } from '~/platform/fake/FakeImEngine'
import { MessageDetailModel } from './models/MessageDetailModel'
import { SendMsgBean } from './models/SendMsgBean'
import type { ChatDetailNotifier } from './state/ChatDetailNotifier'
import type { ChatEffect } from './state/ChatDetailState'
import { chatDetail } from './state/chatDetail'

export { ME } from '~/im/testMessaging'
export const PEER = '8'
export const ROBOT = '1000000001'

/** The messaging of a test, with an upload and notes of the steps that messages go through. */
export const world = Object.assign(messaging, {
  /** The steps of the messages: "upload", the last word of each check's path, "im". */
  steps: [] as string[],
  /** The bodies of the checks. */
  bodies: [] as Record<string, unknown>[],
  effects: [] as ChatEffect[],
  upload: (): string | null | Promise<string | null> => 'user/message/7/file',
  asked(name: string, body: object) {
    if (!name.startsWith('send')) return
    world.steps.push(name)
    world.bodies.push(body as Record<string, unknown>)
  },
})

vi.mock('~/media/upload/ObjectStorageUploader', () => ({
  ObjectStorageUploader: class {
    async uploadFiles() {
      world.steps.push('upload')
      return [await world.upload()]
    }
  },
}))

export const refuse =
  (code: number, message = '', data = {}) =>
  () => {
    const error = new ApiError(code, message, data)
    // The request itself shows the service's toast or dialog.
    if (code === 501 || code === 505) markAsTold(error)
    throw error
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

export const settle = (ms = 50) => pass(ms)

export async function openChat(targetId = PEER): Promise<ChatDetailNotifier> {
  const chat = chatDetail(targetId)
  chat.comeIntoSight()
  chat.subscribe(() => {})
  chat.effects.listen((effect) => world.effects.push(effect))
  await settle()
  return chat
}

export const last = (chat: ChatDetailNotifier) => chat.state.messages.at(-1) as ChatMessage
export const storedWith = (targetId = PEER) => world.engine.store.history('private', targetId, 0, 1000)

export async function logIn(userId = ME, sex = 'Male'): Promise<void> {
  await logInToMessaging(userId, sex)
  await settle(1000)
}

/** Starts the app on a new phone for two users. Their messages leave notes in `steps`. */
export async function takeChatPhone(options: FakeImOptions = {}): Promise<void> {
  await takePhone({ users: { t7: '7', t9: '9' }, ...options })
  const { engine } = world
  const send = engine.send.bind(engine)
  engine.send = (...args) => {
    world.steps.push('im')
    return send(...args)
  }
}

beforeEach(async () => {
  world.effects = []
  world.steps = []
  world.bodies = []
  world.upload = () => 'user/message/7/file'
  world.answers.set('basic', describeChat())
  world.answers.set('initMsg', () => null)
  for (const name of ['sendMsg', 'sendPic', 'sendVoice', 'sendDice', 'sendFinger']) {
    world.answers.set(name, allow({ msgId: `m-${name}` }))
  }
  await takeChatPhone()
  await logIn()
})
