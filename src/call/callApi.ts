import { post } from '~/net/endpoint'
import { NetCallHangUpBean } from './callEvents'
import { NetCallBean, NetCallResultBean } from './models/NetCallBean'
import { NetCallPriceInfo } from './models/NetCallPriceInfo'

interface OneCall {
  readonly callId: number
}

export interface CallToCreate {
  readonly friendId: number
  readonly callType: 'Video' | 'Voice'
  readonly sourceType: string
  readonly inviteId?: string
  readonly useFreeTime?: 'true'
  readonly prodId?: number
}

/** The call tells of its failures itself. */
const quiet = { quiet: true }

/** The service's side of a call between two people. */
export const callApi = {
  /** What a call to somebody would cost, and how they can be called. */
  priceV3: post('social/friend/netcall/priceV3', NetCallPriceInfo).takes<{
    callType: string
    friendId: number
    netCallPriceType?: string
  }>(),
  /** Rings at the other side. */
  create: post('social/friend/netcall/create', NetCallBean, { untoasted: true }).takes<CallToCreate>(),
  info: post('social/friend/netcall/info', NetCallBean, quiet).takes<OneCall>(),
  accept: post('social/friend/netcall/accept', undefined, { untoasted: true }).takes<OneCall>(),
  refuse: post('social/friend/netcall/refuse', undefined, quiet).takes<OneCall>(),
  /** The user is in another call. */
  busy: post('social/friend/netcall/busy', undefined, quiet).takes<OneCall>(),
  /** The caller gives up. */
  cancel: post('social/friend/netcall/cancel', undefined, quiet).takes<
    OneCall & { cancelType: 'NORMAL' | 'TIMEOUT' }
  >(),
  /** Gives the call's bill. The duration is in seconds. */
  hangUp: post('social/friend/netcall/hangUp', NetCallHangUpBean, quiet).takes<
    OneCall & { duration: number }
  >(),
  /** The bill of a call that is over. */
  result: post('social/friend/netcall/result', NetCallResultBean, quiet).takes<OneCall>(),
}
