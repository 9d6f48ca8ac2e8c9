import { AICallInfo, NetCallPriceInfoAI } from '~/ai/call/aiCallApi'
import { NetCallHangUpBean } from '~/call/callEvents'
import { NetCallPrice } from '~/call/models/NetCallPriceInfo'
import { parseInt } from '~/core/json'
import { type Call, CODE, refuse, uploadedKey } from '../../call'
import { feature } from '../../feature'
import { chatUserOf } from '../../people/chatUser'
import { companionGone } from '../../people/friendOf'
import { companionStore } from '../companions/CompanionStore'
import { companionOf } from '../companions/companionOf'
import { refuseByCompanion } from '../companions/refusals'
import { readAhead, speechOf, voiceOf } from '../companions/speech'
import { billOf, type CompanionCall, ongoingTalks, priceOf } from './OngoingTalks'

/** How many bytes the app records in a second. */
const BYTES_A_SECOND = 128_000 / 8
const THINKS_MS = 1000

/** Voice calls with AI companions: they listen, and answer aloud. */
export const companionCalls = feature({
  endpoints: {
    'social/ai/netcall/price': (request) => {
      const { world, me } = request
      const companion = companionOf(request)
      const price = priceOf(world, me, companion)
      const call = { action: 'Call', callType: 'Voice', touchType: 'VoiceCall', title: '语音通话' }
      return NetCallPriceInfoAI.write({
        robotHeadPic: companion.headPic,
        beans: world.ledger.coinsOf(me.id),
        priceList: [NetCallPrice.make({ ...call, desc: price > 0 ? `${price}金币/分钟` : '畅聊卡免费' })],
      })
    },

    'social/ai/netcall/create': (request) => {
      const { world, me } = request
      const companion = companionOf(request)
      refuseByCompanion(request, companion, 'call')
      const { id: callId } = ongoingTalks(world).begin(me, companion)
      const [callerInfo, receiverInfo] = [me, companion].map((person) => chatUserOf(world, person, me))
      return AICallInfo.write(AICallInfo.make({ callId, callType: 'Voice', callerInfo, receiverInfo }))
    },

    'social/ai/netcall/speak': (request) => {
      const { world, me } = request
      const call = ongoing(request)
      const heard = world.objects.get(uploadedKey(request, 'audio'))
      if (!companionStore(world).find(call.companion.id)) throw companionGone()
      if (call.endedAt !== null) throw refuse(CODE.badRequest, '通话已结束')
      if (call.isShort && world.now() >= call.paidUntil) throw refuse(1001, '余额不足')
      call.lastHeard = world.now()
      const answer = call.talk.answerTo((heard?.bytes.length ?? 0) / BYTES_A_SECOND)
      const audioUrl = speechOf(answer, voiceOf(world, call.companion))
      readAhead(audioUrl)
      const reply = () => call.endedAt === null && world.im.push(me.id, 'AIRobotReplyAudio', { audioUrl })
      setTimeout(reply, THINKS_MS).unref()
      return null
    },

    'social/ai/netcall/hangUp': (request) => {
      const call = ongoing(request)
      ongoingTalks(request.world).end(call)
      return NetCallHangUpBean.write(NetCallHangUpBean.make({ ...billOf(call), hangUpId: request.me.id }))
    },
  },
  start(world) {
    const deaf = world.on('sessionEnded', ({ userId }) => {
      const user = world.person(userId)
      if (user) ongoingTalks(world).endOf(user)
    })
    return () => {
      deaf()
      ongoingTalks(world).stop()
    }
  },
  help: () => `Calls with AI companions
  Companions cost 10 to 25 coins a minute, and answer aloud whenever the user has been quiet for a moment. They do not
  know what was said, only how long the user has spoken. Without coins they wait a minute for new ones.`,
})

function ongoing({ world, me, body }: Call): CompanionCall {
  const call = ongoingTalks(world).find(parseInt(body.callId), me)
  if (!call) throw refuse(CODE.badRequest, '通话不存在')
  return call
}
