import { NetCallHangUpBean } from '~/call/callEvents'
import { CallUser, NetCallBean, NetCallResultBean } from '~/call/models/NetCallBean'
import { NetCallPriceInfo } from '~/call/models/NetCallPriceInfo'
import { CallRecordListInfo, SingleCallRecord } from '~/call/records/SingleCallRecord'
import { type JsonMap, parseInt } from '~/core/json'
import { bodyText, type Call, CODE, pageOf, refuse } from '../../call'
import { feature } from '../../feature'
import { orderedPerson } from '../../orderedPerson'
import { friendOf, receiverOf } from '../../people/friendOf'
import { ageOf, type Person } from '../../people/Person'
import { relations } from '../../people/relations'
import type { World } from '../../world'
import { billOf as billOfTalk, ongoingTalks } from '../companionCalls/OngoingTalks'
import { headFrameOf } from '../vip/portraitFrame'
import { joinChannel, meetResident } from './callChannel'
import { type CallResult, callLogs } from './callLogs'
import { callFile } from './callMedia'
import { isDearerThanRead, mayCallForFree, pricesFor } from './callPrices'
import { billOf, maskOf, type OngoingCall, ongoingCalls } from './OngoingCalls'
import { answerCall, residentsHelp, ring, ringBack } from './residentCalls'

/** Voice and video calls: their signals, their price, and the list of past ones. */
export const calls = feature({
  endpoints: {
    'social/friend/netcall/priceV3': (request) => {
      const friend = friendOf(request, request.body.friendId)
      const prices = pricesFor(request.world, request.me, friend, bodyText(request, 'callType'))
      return NetCallPriceInfo.write(prices)
    },

    'social/friend/netcall/create': (request) => {
      const { world, me, body } = request
      const friend = receiverOf(request, body.friendId)
      const isFree = bodyText(request, 'useFreeTime') === 'true' && mayCallForFree(world, me, friend)
      const isVideo = bodyText(request, 'callType') === 'Video'
      if (isDearerThanRead(world, me, friend, isVideo ? 'Video' : 'Voice')) throw refuse(1402, '')
      const call = ongoingCalls(world).ring(me, friend, isVideo, isFree)
      answerCall(world, call)
      return describe(call, me, world)
    },

    'social/friend/netcall/info': (request) => describe(ongoing(request), request.me, request.world),

    'social/friend/netcall/accept': (request) => {
      const call = ongoing(request)
      if (call.receiver !== request.me) throw refuse(CODE.badRequest, '不能接听自己的通话')
      ongoingCalls(request.world).accept(call)
      meetResident(call)
      return null
    },

    'social/friend/netcall/refuse': (request) => end(request, 'refused'),
    'social/friend/netcall/busy': (request) => end(request, 'busy'),
    'social/friend/netcall/cancel': (request) =>
      end(request, bodyText(request, 'cancelType') === 'TIMEOUT' ? 'missed' : 'cancelled'),

    'social/friend/netcall/hangUp': (request) => {
      const call = ongoing(request)
      ongoingCalls(request.world).hangUp(call, request.me)
      return NetCallHangUpBean.write(NetCallHangUpBean.make({ ...billOf(call), hangUpId: request.me.id }))
    },

    'social/friend/netcall/result': (request) => {
      const { world, me, body } = request
      const currentMillis = world.now()
      // An app that asks for the bill has hung up, though the service may not have heard that.
      const talk = ongoingTalks(world).find(parseInt(body.callId), me)
      if (talk) {
        ongoingTalks(world).end(talk)
        return NetCallResultBean.write(NetCallResultBean.make({ ...billOfTalk(talk), currentMillis }))
      }
      const call = ongoing(request)
      ongoingCalls(world).hangUp(call, me)
      const discountName = discountOf(call)
      return NetCallResultBean.write(NetCallResultBean.make({ ...billOf(call), currentMillis, discountName }))
    },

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
          headFrame: headFrameOf(friend),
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
  files: { 'cdn/calls/': callFile },
  start(world) {
    const stops = [
      ringBack(world),
      world.on('sessionEnded', ({ userId }) => {
        const user = world.person(userId)
        if (user) ongoingCalls(world).endSession(user)
      }),
    ]
    return () => {
      for (const stop of stops) stop()
      ongoingCalls(world).stop()
    }
  },
  orders: {
    cover: ({ cover, to }, world) => ongoingCalls(world).cover(orderedPerson(world, to), cover === true),
    call: ({ call, from, to }, world) =>
      ring(world, orderedPerson(world, from), orderedPerson(world, to), call === 'Video'),
  },
  help: (url) => `Calls
  Men pay women, by the minute; otherwise whoever calls pays. Members and close friends pay less. Some people give
  a first minute for nothing, once.
  ${residentsHelp}
  curl -d '{"call":"Video","from":"桃子味的云","to":"13800000002"}' ${url}control
      somebody who lives here calls a user; "Voice" without pictures
  curl -d '{"cover":true,"to":"13800000002"}' ${url}control
      the app may not show somebody's picture in their present call; false uncovers it
  curl -d '{"path":"social/friend/netcall/create","code":2010}' ${url}control
      the next call is refused. The codes:
${refusals.map(([code, what]) => `      ${code}  ${what}`).join('\n')}`,
})

/** Why a call can be refused. A tester can order each of them; some also come about in use. */
const refusals: readonly [code: number, what: string][] = [
  [503, 'calls are out of order'],
  [1001, 'too few coins, and 1011 the same; the app only says so'],
  [1005, 'the caller has not proved their name'],
  [1019, 'the other side has not proved theirs'],
  [1401, 'they do not know each other well enough to talk'],
  [1402, 'the price has to be confirmed: it has risen since the caller has read it'],
  [1403, 'busy; so is everybody whom the caller has blocked'],
  [2002, 'too few coins, and 2022 the same; the app sells some. Who has spent all coins gets it'],
  [2010, 'the caller has to prove their name first, and is led there'],
  [2038, 'the other side has to; the caller may ask them'],
  [2806, 'busy, with a record in the chat; so is everybody who is in a call'],
]

const ongoing = ({ world, me, body }: Call): OngoingCall =>
  ongoingCalls(world).find(parseInt(body.callId), me)

/** Ends a call that rings; refuses when the call has been taken already. */
function end(request: Call, result: CallResult): null {
  const call = ongoing(request)
  if (call.acceptedAt !== null) throw refuse(CODE.badRequest, '通话已接通')
  ongoingCalls(request.world).end(call, result, request.me)
  return null
}

const discountOf = ({ discount, freeSeconds }: OngoingCall) =>
  discount || (freeSeconds > 0 ? '首分钟免费卡' : '')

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
      realUser: person.realName,
      maskInfo: call.covered.has(person.id) ? maskOf(person, true) : null,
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
      realUser: me.realName,
      freeTimeLength: call.payer === me ? call.freeSeconds : 0,
      discountName: discountOf(call),
      tipsTitle: '温馨提示',
      tipsContent: '请勿在通话中转账或透露验证码',
      tipsLeftTime: 15,
      adList: [{ resUrl: 'helper/tasks.svg', touchType: 'TaskCenter', touchValue: 'NetCall' }],
    }),
  )
}
