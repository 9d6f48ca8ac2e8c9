import type { CallState } from './CallProviderState'

/** The reasons for which a call can end. */
export type CallEndReason =
  | 'localHangUp'
  | 'remoteHangUp'
  | 'remoteCancel'
  | 'remoteRefuse'
  | 'serverDisconnect'
  | 'remoteBusy'
  | 'localCancel'
  | 'localRefuse'
  | 'localTimeout'
  | 'otherJoinTimeout'
  | 'agoraOffline'
  | 'connectionLost'
  | 'answeredElsewhere'
  | 'sessionEnded'

export interface CallEnd {
  /**
   * The name of this end in the record in the chat; null for no record. The first name is spelled as the service spells
   * it.
   */
  readonly record:
    | 'CONMMUNICATION_FINISH'
    | 'CANCEL'
    | 'RECEIVE_REFUSE'
    | 'RECEIVE_BUSY'
    | 'MINE_REFUSE'
    | 'RECEIVE_NOT_ACCEPT'
    | null
  /** The request that tells the service of this end; none when it already knows. */
  readonly request?: 'hangUp' | 'refuse' | 'cancel' | 'timeout'
  /** The words that the user reads. */
  readonly text?: string
}

export const callEnds: Readonly<Record<CallEndReason, CallEnd>> = {
  localHangUp: { record: 'CONMMUNICATION_FINISH', request: 'hangUp' },
  remoteHangUp: { record: 'CONMMUNICATION_FINISH', text: '对方已挂断，通话结束' },
  remoteCancel: { record: 'CANCEL', text: '对方已取消' },
  remoteRefuse: { record: 'RECEIVE_REFUSE', text: '对方已拒绝' },
  serverDisconnect: { record: 'CONMMUNICATION_FINISH', text: '通话已结束' },
  remoteBusy: { record: 'RECEIVE_BUSY', text: '对方忙' },
  localCancel: { record: 'CANCEL', request: 'cancel' },
  localRefuse: { record: 'MINE_REFUSE', request: 'refuse' },
  localTimeout: { record: 'RECEIVE_NOT_ACCEPT', request: 'timeout', text: '对方未应答' },
  otherJoinTimeout: { record: 'CONMMUNICATION_FINISH', request: 'hangUp', text: '对方未加入，通话结束' },
  /** The other party is no longer heard of. */
  agoraOffline: { record: 'CONMMUNICATION_FINISH', request: 'hangUp', text: '通话已结束' },
  /** The user's own line is gone, so it is the other side that tells the service. */
  connectionLost: { record: 'CONMMUNICATION_FINISH', text: '通话已结束' },
  /** Another window of the account has taken the call, and writes its record. */
  answeredElsewhere: { record: null },
  /** The login has ended, so nobody is there to read anything; the record was written before. */
  sessionEnded: { record: null },
}

/** The reason for which a call ends when the user leaves it, by the call's phase. */
export const ownEnds: Partial<Record<CallState, CallEndReason>> = {
  waiting: 'localRefuse',
  calling: 'localCancel',
  accepted: 'localHangUp',
}
