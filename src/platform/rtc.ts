/**
 * The SDK for sound and pictures of calls, as the app uses it. Each operation rejects when it fails. The picture is
 * shown upright, 480 × 960 at 15 pictures a second.
 */
export interface RtcEngine {
  configure(options: { appId: string }): Promise<void>
  /**
   * Takes the microphone, and the camera too. A call does so before the service is told that it was accepted, which
   * may refuse: the other party must not notice anything yet. When the signal aborts, `closeDevices` follows.
   */
  openDevices(join: RtcJoin, signal: AbortSignal): Promise<void>
  /** Microphone and camera are off when it returns, and nothing of the call is sent any more. */
  closeDevices(): void
  /**
   * Opens the devices if `openDevices` has not. Mute, camera and loudspeaker begin anew. Resolves when the join is
   * on its way; the listener hears the rest, until the leave.
   */
  joinChannel(join: RtcJoin, listener: (event: RtcEvent) => void, signal: AbortSignal): Promise<void>
  /** Tells the other party, and closes the devices. */
  leaveChannel(): Promise<void>
  release(): Promise<void>
  /** Turns the own camera on and off; the other party's picture stays. */
  enableLocalVideo(options: { enable: boolean }): Promise<void>
  switchCamera(): Promise<void>
  setSpeakerphone(options: { enable: boolean }): Promise<void>
  muteLocalAudio(options: { mute: boolean }): Promise<void>
  createLocalTexture(): RtcTexture
  createRemoteTexture(): RtcTexture
}

export interface RtcDevices {
  readonly camera: boolean
  /** Changes the camera's picture before anybody sees it. */
  readonly changePicture: PictureChange
}
/** Ends with the signal. The camera's own track stays with whoever has opened it. */
type PictureChange = (camera: MediaStreamTrack, signal: AbortSignal) => Promise<MediaStreamTrack>

export interface RtcJoin extends RtcDevices {
  readonly token: string
  readonly channelId: string
  readonly uid: number
  readonly isVideo: boolean
}

/** A place that shows a picture, cropped to fill it. It stays right when the picture changes. */
export interface RtcTexture {
  readonly element: HTMLElement
  dispose(): void
}

export type RtcEvent =
  | { readonly type: 'onJoinChannelSuccess' }
  | { readonly type: 'onUserJoined'; readonly uid: number }
  /** `dropped`: the user has not left, but isn't heard of any more. */
  | { readonly type: 'onUserOffline'; readonly uid: number; readonly dropped: boolean }
  | { readonly type: 'onConnectionLost' }
  /** The device has no address that the other party could reach. */
  | { readonly type: 'onNoNetwork' }
  | { readonly type: 'onError'; readonly errorCode: number; readonly message: string }
  | { readonly type: 'onFirstLocalVideoFrame'; readonly width: number; readonly height: number }
  /** Whether the other party's picture comes. */
  | { readonly type: 'onRemoteVideoStateChanged'; readonly isOn: boolean }

/** What went wrong, in words for the user. */
export class RtcError extends Error {}
