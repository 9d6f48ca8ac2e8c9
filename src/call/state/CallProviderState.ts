import type { NetCallBean } from '~/call/models/NetCallBean'
import type { ChatUser } from '~/im/models/ChatUser'

/** The phase of a call. A call that is over stays "ended" until the next call begins. */
export type CallState = 'idle' | 'waiting' | 'calling' | 'accepted' | 'ended'

/** Whether the user has placed the call or is called. */
export type CallUserType = 'calling' | 'called'

export interface CallProviderState {
  readonly phase: CallState
  readonly userType: CallUserType
  readonly callInfo: NetCallBean | null
  /** The seconds since the call was accepted. */
  readonly elapsedSeconds: number
  /** The reason for which the last step failed, in words for the user; null once anything else has happened. */
  readonly error: string | null
  readonly isLoading: boolean
  readonly peerUser: ChatUser | null
  readonly isVideo: boolean
  /** The words that the user reads when the call has ended; "" when nothing needs saying. */
  readonly endInfo: { readonly message: string } | null
  /** The other party's number in the channel, while they are there. */
  readonly remoteUid: number | null
}

export const NO_CALL: CallProviderState = {
  phase: 'idle',
  userType: 'calling',
  callInfo: null,
  elapsedSeconds: 0,
  error: null,
  isLoading: false,
  peerUser: null,
  isVideo: false,
  endInfo: null,
  remoteUid: null,
}
