import { randomUUID } from 'node:crypto'
import { Text2AudioResult } from '~/chat/models/MessageDetailModel'
import { SendMsgBean } from '~/chat/models/SendMsgBean'
import { parseInt } from '~/core/json'
import { bodyText, type Call, refuse, uploadedKey } from '../../call'
import { feature } from '../../feature'
import type { Person } from '../../people/Person'
import { chatDetail } from '../chat/chatDetail'
import { maskedText, refuseByText } from '../chat/chatWords'
import { oncePerMessage } from '../chat/oncePerMessage'
import { answerCompanion, openTalk } from './companionTalk'

/** Chats with AI companions: they speak first, and answer everything. */
export const companions = feature({
  endpoints: {
    'social/ai/robot/chat/basic': (call) =>
      chatDetail(call, companionOf(call), { safetyTips: '内容由AI生成，请注意甄别' }),

    'social/ai/robot/chat/initMsg': (call) => {
      openTalk(call.world, companionOf(call), call.me.id)
      return null
    },

    'social/ai/robot/chat/sendMsg': oncePerMessage((call) => {
      const companion = companionOf(call)
      const text = bodyText(call, 'content')
      refuseByText(text)
      answerCompanion(call.world, companion, call.me.id, { kind: 'text', text })
      return SendMsgBean.write(SendMsgBean.make({ msgId: randomUUID(), newContent: maskedText(text) }))
    }),

    'social/ai/robot/chat/sendPic': oncePerMessage((call) => {
      const remoteUrl = uploadedKey(call, 'content')
      const heard = { kind: 'image', localPath: '', remoteUrl, thumbnail: '' } as const
      answerCompanion(call.world, companionOf(call), call.me.id, heard)
      return SendMsgBean.write(SendMsgBean.make({ msgId: randomUUID() }))
    }),

    'social/ai/robot/chat/sendVoice': oncePerMessage((call) => {
      const remoteUrl = uploadedKey(call, 'filePath')
      const duration = parseInt(call.body.duration)
      const heard = { kind: 'voice', localPath: '', remoteUrl, duration } as const
      answerCompanion(call.world, companionOf(call), call.me.id, heard)
      return SendMsgBean.write(SendMsgBean.make({ msgId: randomUUID(), audioText: '（语音）你好呀' }))
    }),

    'social/ai/robot/chat/t2a': (call) =>
      Text2AudioResult.write({ audioUrl: `people/${companionOf(call).id}/voice.wav` }),
  },
  help: () => `AI companions
  code 2501, companion is gone: open the chat with 1000000999`,
})

function companionOf({ world, body }: Call): Person {
  const companion = world.person(parseInt(body.robotId))
  if (companion?.kind !== 'ai') throw refuse(2501, '该AI伙伴已下线')
  return companion
}
