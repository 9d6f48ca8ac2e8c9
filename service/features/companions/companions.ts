import { randomUUID } from 'node:crypto'
import { AIPayBean, AITplBean } from '~/ai/models/AIPayBean'
import { Text2AudioResult } from '~/chat/models/MessageDetailModel'
import { SendMsgBean } from '~/chat/models/SendMsgBean'
import { parseInt } from '~/core/json'
import { bodyText, uploadedKey } from '../../call'
import { feature } from '../../feature'
import { chatUserOf } from '../../people/chatUser'
import { chatDetail } from '../chat/chatDetail'
import { maskedText, refuseByText } from '../chat/chatWords'
import { oncePerMessage } from '../chat/oncePerMessage'
import { companionStore } from './CompanionStore'
import { characters } from './characters'
import { chatCards, payInfo } from './chatCards'
import { companionOf } from './companionOf'
import { answerCompanion, openTalk } from './companionTalk'
import { refusalHelp, refuseByCompanion } from './refusals'
import { speechFile, speechOf, voiceOf } from './speech'

/** AI companions: the square, their making, the chats with them, and the cards for these chats. */
export const companions = feature({
  endpoints: {
    'social/ai/robot/chat/basic': (call) => {
      const companion = companionOf(call)
      const point = companionStore(call.world).find(companion.id)?.character.intro ?? ''
      return chatDetail(call, companion, {
        safetyTips: '内容由AI生成，请注意甄别',
        friendUser: { ...chatUserOf(call.world, companion, call.me), point },
      })
    },

    'social/ai/robot/chat/initMsg': (call) => {
      openTalk(call.world, companionOf(call), call.me.id)
      return null
    },

    'social/ai/robot/chat/sendMsg': oncePerMessage((call) => {
      const companion = companionOf(call)
      const text = bodyText(call, 'content')
      refuseByText(text)
      refuseByCompanion(call, companion, 'chat')
      answerCompanion(call.world, companion, call.me.id, { kind: 'text', text })
      return SendMsgBean.write(SendMsgBean.make({ msgId: randomUUID(), newContent: maskedText(text) }))
    }),

    'social/ai/robot/chat/sendPic': oncePerMessage((call) => {
      const remoteUrl = uploadedKey(call, 'content')
      const heard = { kind: 'image', localPath: '', remoteUrl, thumbnail: '' } as const
      const companion = companionOf(call)
      refuseByCompanion(call, companion, 'chat')
      answerCompanion(call.world, companion, call.me.id, heard)
      return SendMsgBean.write(SendMsgBean.make({ msgId: randomUUID() }))
    }),

    'social/ai/robot/chat/sendVoice': oncePerMessage((call) => {
      const remoteUrl = uploadedKey(call, 'filePath')
      const duration = parseInt(call.body.duration)
      const heard = { kind: 'voice', localPath: '', remoteUrl, duration } as const
      const companion = companionOf(call)
      refuseByCompanion(call, companion, 'chat')
      answerCompanion(call.world, companion, call.me.id, heard)
      // The service doesn't write down what was said.
      const audioText = `（语音 ${duration}″）`
      return SendMsgBean.write(SendMsgBean.make({ msgId: randomUUID(), audioText }))
    }),

    'social/ai/robot/chat/t2a': (call) =>
      Text2AudioResult.write({
        audioUrl: speechOf(bodyText(call, 'text'), voiceOf(call.world, companionOf(call))),
      }),

    'social/ai/robot/pay/tpl': (call) => AIPayBean.write(payInfo(call, companionOf(call))),
    'social/ai/robot/pay/getCoupon': (call) => {
      const { id } = companionOf(call)
      const cards = chatCards(call.world)
      const offered =
        cards.giveCoupon(call.me.id, id) && cards.plansFor(call.me.id, id).find((one) => one.hasCoupon)
      return AITplBean.write(offered || AITplBean.make())
    },

    ...characters,
  },
  files: { 'cdn/speech/': speechFile },
  start: (world) => {
    // Opens the store: it gives the people who are companions the looks of their characters.
    companionStore(world)
    return () => {}
  },
  help: () => `AI companions
  The first 30 messages to each are free, then a card is needed. New characters are reviewed like voices and photos.
${refusalHelp}
  code 2501, companion is gone: open the chat with 1000000999`,
})
