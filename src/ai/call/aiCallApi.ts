import { NetCallHangUpBean } from '~/call/callEvents'
import { NetCallPrice } from '~/call/models/NetCallPriceInfo'
import { int, list, object, type RecordOf, record, text } from '~/core/record'
import { ChatUser } from '~/im/models/ChatUser'
import { post } from '~/net/endpoint'

/** The ways to call a companion, and what each costs. */
export const NetCallPriceInfoAI = record('NetCallPriceInfoAI', {
  robotHeadPic: text(),
  /** How many coins the user has. */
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

export const aiCallApi = {
  price: post('social/ai/netcall/price', NetCallPriceInfoAI).takes<{
    callType: 'Voice'
    robotId: number
  }>(),
  /** Calls a companion. The call is on at once, and costs coins. */
  create: post('social/ai/netcall/create', AICallInfo).takes<{ robotId: number }>(),
  /**
   * Hands a recording of the user to the companion; `audio` is the key of the uploaded file. The answer comes as an
   * event.
   */
  speak: post('social/ai/netcall/speak').takes<OneCall & { robotId: number; audio: string }>(),
  /** Ends a call and gives its bill. */
  hangUp: post('social/ai/netcall/hangUp', NetCallHangUpBean, { quiet: true }).takes<OneCall>(),
}
