import { NetCallHangUpBean } from '~/call/callEvents'
import { CallUser, NetCallBean, NetCallResultBean } from '~/call/models/NetCallBean'
import { NetCallPrice, NetCallPriceInfo } from '~/call/models/NetCallPriceInfo'
import { CallRecordListInfo, SingleCallRecord } from '~/call/records/SingleCallRecord'
import { type JsonMap, parseInt } from '~/core/json'
import { bodyText, type Call, CODE, pageOf, refuse } from '../../call'
import { feature } from '../../feature'
import { friendOf } from '../../people/friendOf'
import { ageOf, type Person } from '../../people/Person'
import { relations } from '../../people/relations'
import type { World } from '../../world'
import { joinChannel } from './callChannel'
import { type CallResult, callLogs } from './callLogs'
import { billOf, type OngoingCall, ongoingCalls, priceOf } from './OngoingCalls'
import { answerCall } from './residentCalls'

/** Voice and video calls: their signals, their price, and the list of past ones. */
export const calls = feature({
  endpoints: {
    'social/friend/netcall/priceV3': (request) => {
      const { world, me, body } = request
      const friend = friendOf(request, body.friendId)
      const wanted = bodyText(request, 'callType')
      const types = (['Video', 'Voice'] as const).filter((type) => wanted === 'All' || wanted === type)
      return NetCallPriceInfo.write(
        NetCallPriceInfo.make({
          beans: world.ledger.coinsOf(me.id),
          callType: wanted,
          headImg: friend.headPic,
          priceList: types.map((callType) => {
            const { payer, price } = priceOf(me, friend, callType === 'Video')
            return NetCallPrice.make({
              callType,
              action: 'Call',
              title: callType === 'Video' ? '视频通话' : '语音通话',
              desc: payer === me ? `${price}金币/分钟` : '对方付费',
            })
          }),
        }),
      )
    },

    'social/friend/netcall/create': (request) => {
      const { world, me, body } = request
      const friend = friendOf(request, body.friendId)
      const call = ongoingCalls(world).ring(me, friend, bodyText(request, 'callType') === 'Video')
      answerCall(world, call)
      return describe(call, me, world)
    },

    'social/friend/netcall/info': (request) => describe(ongoing(request), request.me, request.world),

    'social/friend/netcall/accept': (request) => {
      const call = ongoing(request)
      if (call.receiver !== request.me) throw refuse(CODE.badRequest, '不能接听自己的通话')
      ongoingCalls(request.world).accept(call)
      return null
    },

    'social/friend/netcall/refuse': (request) => end(request, 'refused'),
    'social/friend/netcall/busy': (request) => end(request, 'busy'),
    'social/friend/netcall/cancel': (request) =>
      end(request, bodyText(request, 'cancelType') === 'TIMEOUT' ? 'missed' : 'cancelled'),

    'social/friend/netcall/hangUp': (request) => {
      const call = ongoing(request)
      ongoingCalls(request.world).end(call, call.acceptedAt === null ? 'cancelled' : 'finished', request.me)
      return NetCallHangUpBean.write(NetCallHangUpBean.make({ ...billOf(call), hangUpId: request.me.id }))
    },

    'social/friend/netcall/result': (request) =>
      NetCallResultBean.write(
        NetCallResultBean.make({ ...billOf(ongoing(request)), currentMillis: request.world.now() }),
      ),

    'social/friend/netcall/list': (call) => {
      const { world, me } = call
      const logs = callLogs(world)
      logs.missed.delete(me.id)
      const { items, offset, hasMore } = pageOf(call, logs.of(me.id))
      const list = items.map((log) => {
        const friend = world.person(log.friendId)
        return SingleCallRecord.make({
          callLogType: log.result,
          callType: log.video ? 'Video' : 'Voice',
          createTime: log.time,
          duration: log.duration,
          friendHeadPic: friend?.headPic ?? '',
          friendId: log.friendId,
          friendName: friend?.nickname ?? '已注销',
          hasCaller: log.outgoing,
          intimateLevel: relations(world).between(me.id, log.friendId).level,
        })
      })
      return CallRecordListInfo.write(CallRecordListInfo.make({ list, hasMore, offset }))
    },

    'social/friend/netcall/delete': ({ world, me, body }) => {
      callLogs(world).forget(me.id, parseInt(body.friendId))
      return null
    },
  },
  sockets: { '/ws/call': joinChannel },
  start: (world) => () => ongoingCalls(world).stop(),
  help: () => `Calls
  The people who live here take most calls after some seconds, if they are online. Men pay women, by the minute.`,
})

const ongoing = ({ world, me, body }: Call): OngoingCall =>
  ongoingCalls(world).find(parseInt(body.callId), me)

/** Only a call that nobody has taken yet can be given up or refused. */
function end(request: Call, result: CallResult): null {
  const call = ongoing(request)
  if (call.acceptedAt !== null) throw refuse(CODE.badRequest, '通话已接通')
  ongoingCalls(request.world).end(call, result, request.me)
  return null
}

function describe(call: OngoingCall, me: Person, world: World): JsonMap {
  const party = (person: Person) =>
    CallUser.make({
      userId: person.id,
      imUserId: String(person.id),
      nickname: person.nickname,
      headPic: person.headPic,
      backPic: person.photos[0] ?? person.headPic,
      sex: person.sex,
      age: ageOf(person, world.now()),
      realUser: person.realPerson,
    })
  return NetCallBean.write(
    NetCallBean.make({
      callId: call.id,
      callerInfo: party(call.caller),
      receiverInfo: party(call.receiver),
      channelId: `call-${call.id}`,
      token: call.tokens.get(me.id) ?? '',
      beans: call.payer === me ? call.price : 0,
      canceled: call.result === null ? '' : 'True',
      callType: call.isVideo ? 'Video' : 'Voice',
      realUser: true,
    }),
  )
}
