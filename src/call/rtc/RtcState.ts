/** What the service for sound and pictures knows of the present call. */
export interface RtcState {
  readonly initialized: boolean
  /** A join was asked for and has not been answered. */
  readonly joining: boolean
  readonly joined: boolean
  readonly muted: boolean
  readonly speakerOn: boolean
  readonly localVideoEnabled: boolean
  readonly frontCamera: boolean
  /** Only users who have proved their name send their picture. */
  readonly localRealUser: boolean
  readonly remoteUid: number | null
  /** The user's own picture can be shown. */
  readonly localVideoReady: boolean
  /** The other party's picture comes. */
  readonly remoteVideoReady: boolean
}

export const NO_CHANNEL: RtcState = {
  initialized: false,
  joining: false,
  joined: false,
  muted: false,
  speakerOn: false,
  localVideoEnabled: true,
  frontCamera: true,
  localRealUser: true,
  remoteUid: null,
  localVideoReady: false,
  remoteVideoReady: false,
}
