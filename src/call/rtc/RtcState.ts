/** The state of the sound and the pictures in the present call. */
export interface RtcState {
  readonly initialized: boolean
  /** Whether a join was asked for and has not been answered. */
  readonly joining: boolean
  readonly joined: boolean
  readonly muted: boolean
  /** Whether the system has taken the microphone away, which silences the user as if they were muted. */
  readonly microphoneLost: boolean
  readonly speakerOn: boolean
  readonly localVideoEnabled: boolean
  readonly cameraLost: boolean
  /** Whether the user has proved their name; without that no picture is sent. */
  readonly localRealUser: boolean
  readonly remoteUid: number | null
  /** Whether the user's own picture can be shown. */
  readonly localVideoReady: boolean
  /** Whether the other party's picture arrives. */
  readonly remoteVideoReady: boolean
}

export const NO_CHANNEL: RtcState = {
  initialized: false,
  joining: false,
  joined: false,
  muted: false,
  microphoneLost: false,
  speakerOn: false,
  localVideoEnabled: true,
  cameraLost: false,
  localRealUser: true,
  remoteUid: null,
  localVideoReady: false,
  remoteVideoReady: false,
}
