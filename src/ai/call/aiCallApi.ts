import { NetCallHangUpBean } from '~/call/callEvents'
import { NetCallPrice } from '~/call/models/NetCallPriceInfo'
import { int, list, object, type RecordOf, record, text } from '~/core/record'
import { ChatUser } from '~/im/models/ChatUser'
import { post } from '~/net/endpoint'

/** The ways to call a companion. */
export const NetCallPriceInfoAI = record('NetCallPriceInfoAI', {
  robotHeadPic: text(),
  /** The user's coins. */
  beans: int(),
  priceList: list(NetCallPrice),
})
export type NetCallPriceInfoAI = RecordOf<typeof NetCallPriceInfoAI>

/** A call with a companion that has been taken. */
export const AICallInfo = record('AICallInfo', {
  callId: int(),
  callType: text(),
  callerInfo: object.filled(ChatUser),
  receiverInfo: object.filled(ChatUser),
})
export type AICallInfo = RecordOf<typeof AICallInfo>

interface OneCall {
  readonly callId: number
}

/** Whoever asks tells of the failure himself. */
const untoasted = { untoasted: true }

export const aiCallApi = {
  price: post('social/ai/netcall/price', NetCallPriceInfoAI, untoasted).takes<{
    callType: 'Voice'
    robotId: number
  }>(),
  /** The call is on from then on, and costs. */
  create: post('social/ai/netcall/create', AICallInfo, untoasted).takes<{ robotId: number }>(),
  /** What the user has said: the key of a recording. The answer comes as an event. */
  speak: post('social/ai/netcall/speak', undefined, untoasted).takes<
    OneCall & { robotId: number; audio: string }
  >(),
  /** Gives the call's bill. */
  hangUp: post('social/ai/netcall/hangUp', NetCallHangUpBean, { quiet: true }).takes<OneCall>(),
}
