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

/** Nobody waits for these requests: the call itself shows what becomes of it. */
const quiet = { quiet: true }

/** The service's requests for a call between two people. */
export const callApi = {
  /** Gives the ways to call somebody, with their prices. */
  priceV3: post('social/friend/netcall/priceV3', NetCallPriceInfo).takes<{
    callType: string
    friendId: number
    netCallPriceType?: string
  }>(),
  /** Creates a call and makes it ring at the other side. */
  create: post('social/friend/netcall/create', NetCallBean).takes<CallToCreate>(),
  info: post('social/friend/netcall/info', NetCallBean, quiet).takes<OneCall>(),
  accept: post('social/friend/netcall/accept').takes<OneCall>(),
  refuse: post('social/friend/netcall/refuse', undefined, quiet).takes<OneCall>(),
  /** Tells the caller that the user is in another call. */
  busy: post('social/friend/netcall/busy', undefined, quiet).takes<OneCall>(),
  /** Takes a call back before it was answered. */
  cancel: post('social/friend/netcall/cancel', undefined, quiet).takes<
    OneCall & { cancelType: 'NORMAL' | 'TIMEOUT' }
  >(),
  /** Ends a call after `duration` seconds, and gives its bill. */
  hangUp: post('social/friend/netcall/hangUp', NetCallHangUpBean, quiet).takes<
    OneCall & { duration: number }
  >(),
  /** Gives the bill of a call that is over. */
  result: post('social/friend/netcall/result', NetCallResultBean, quiet).takes<OneCall>(),
}
