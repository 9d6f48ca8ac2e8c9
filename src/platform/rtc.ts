/**
 * The SDK for sound and pictures of calls, as the app uses it. Each operation rejects when it fails. The picture is
 * shown upright, 480 × 960 at 15 pictures a second.
 */
export interface RtcEngine {
  configure(options: { appId: string }): Promise<void>
  /**
   * Opens the microphone, and the camera if it is wanted. A call does so before the service is told that it was
   * accepted. The service may still refuse, so the other party must not notice anything yet. When the signal aborts,
   * `closeDevices` follows.
   */
  openDevices(join: RtcJoin, signal: AbortSignal): Promise<void>
  /** Turns microphone and camera off before it returns. Nothing of the call is sent any more. */
  closeDevices(): void
  /**
   * Joins the channel, and opens the devices if `openDevices` has not. Mute, camera and loudspeaker begin anew.
   * Resolves when the join is on its way; the listener gets all further events until the leave.
   */
  joinChannel(join: RtcJoin, listener: (event: RtcEvent) => void, signal: AbortSignal): Promise<void>
  /** Leaves the channel, tells the other party, and closes the devices. */
  leaveChannel(): Promise<void>
  release(): Promise<void>
  /** Turns the user's own camera on or off; the other party's picture stays. */
  enableLocalVideo(options: { enable: boolean }): Promise<void>
  switchCamera(): Promise<void>
  setSpeakerphone(options: { enable: boolean }): Promise<void>
  /** Mutes the microphone, or lets it be heard again. A lost one is opened for that. */
  muteLocalAudio(options: { mute: boolean }): Promise<void>
  createLocalTexture(): RtcTexture
  createRemoteTexture(): RtcTexture
}

export interface RtcDevices {
  readonly camera: boolean
  /** Changes the camera's picture before anybody sees it. */
  readonly changePicture: PictureChange
}
/**
 * Makes a changed picture of the camera's, which ends with the signal. The camera's own track stays open until its
 * opener closes it.
 */
type PictureChange = (camera: MediaStreamTrack, signal: AbortSignal) => Promise<MediaStreamTrack>

export interface RtcJoin extends RtcDevices {
  readonly token: string
  readonly channelId: string
  readonly uid: number
  readonly isVideo: boolean
}

/** An element that shows a picture, cropped to fill it. It follows changes of the picture. */
export interface RtcTexture {
  readonly element: HTMLElement
  dispose(): void
}

export type RtcDevice = 'microphone' | 'camera'

export type RtcEvent =
  | { readonly type: 'onJoinChannelSuccess' }
  | { readonly type: 'onUserJoined'; readonly uid: number }
  /** The other party has left. `dropped` means that they are only no longer heard of. */
  | { readonly type: 'onUserOffline'; readonly uid: number; readonly dropped: boolean }
  | { readonly type: 'onConnectionLost' }
  /** The device has no address that the other party could reach. */
  | { readonly type: 'onNoNetwork' }
  | { readonly type: 'onError'; readonly errorCode: number; readonly message: string }
  | { readonly type: 'onFirstLocalVideoFrame'; readonly width: number; readonly height: number }
  /** The system has taken a device of the user's away, keeps it, or has given it back. */
  | { readonly type: 'onLocalDeviceChanged'; readonly device: RtcDevice; readonly isLost: boolean }
  /** The other party's picture has come or gone. */
  | { readonly type: 'onRemoteVideoStateChanged'; readonly isOn: boolean }

/** An error whose message is written for the user. */
export class RtcError extends Error {}
