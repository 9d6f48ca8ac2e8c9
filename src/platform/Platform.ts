import type { ImEngine } from './im'
import type { ChannelName } from './phone/channelNames'
import type { RtcEngine } from './rtc'
import type { Listening } from './untilStopped'
import type { Video } from './video'

/**
 * What the app asks of the phone and of outside SDKs. In a phone app the native side answers; in a browser
 * `platform/browser` does, with the browser's own facilities; in tests a fake does.
 */
export interface Platform {
  /** HarmonyOS is "ohos"; everything else takes the Android branches. */
  readonly name: 'android' | 'ohos'
  /** The edition that somebody wants to try instead of the build's own; empty when nobody does. */
  readonly edition: string
  readonly boxes: Boxes
  readonly channels: NativeChannels
  readonly lifecycle: Lifecycle
  /** The version of the app that runs. */
  readonly appVersion: string
  device(): Promise<DeviceInfo>
  readonly clipboard: Clipboard
  readonly permissions: Permissions
  readonly notifications: Notifications
  readonly vibration: Vibration
  readonly wakeLock: WakeLock
  readonly turns: Turns
  readonly files: Files
  readonly audio: Audio
  readonly video: Video
  /** Makes the engine, once for the whole run; null when it cannot be made. */
  createImEngine(appKey: string): Promise<ImEngine | null>
  /** Whether the device can connect people at all. */
  readonly canCall: boolean
  /** Sound and pictures of calls; one engine for the whole run. */
  createRtcEngine(): Promise<RtcEngine>
  /** The front camera alone, upright as in a call. It is off once the signal has aborted, whenever that is. */
  openCamera(signal: AbortSignal): Promise<MediaStreamTrack>
  /** Starts the app anew with what is stored. */
  restart(): void
  /** Ends the app. A browser shows a page that leads back to it. */
  quit(): void
  /** Closes what the host has laid over the app, such as a payment app: the back key is for that first. */
  closeOverlay(): boolean
  /** The user has gone back from the first page. */
  leave(): void
  /** Opens an address in the system's browser, or in the app that its scheme belongs to; false when it cannot. */
  openOutside(address: string): boolean
}

/** What only one window of the same browser may do at a time. */
export interface Turns {
  /**
   * The name is this window's until the signal aborts or the page ends; after whoever has it now. Resolves when
   * it is, or when the signal has aborted before.
   */
  take(name: string, signal: AbortSignal): Promise<void>
  /** Whether a window has it, be it this one. */
  isTaken(name: string): Promise<boolean>
}

/** Named key-value boxes on the device. */
export interface Boxes {
  /** Everyone who opens a box gets the same one. Rejects when it cannot be read; a single value that cannot is left out. */
  open(name: string, options?: BoxOptions): Promise<Box>
  delete(name: string): Promise<void>
  /**
   * Hears of each key that another window of the same browser has written, or removed. What this window has read of
   * the box stays as it was.
   */
  onWrittenElsewhere(name: string, listener: BoxListener, signal?: AbortSignal): void
  /** False where nothing outlives the page (a private window, a full disk). Known once a box has been opened. */
  readonly durable: boolean
}

export interface BoxOptions {
  /** What stands under them is encrypted at rest. */
  readonly secretKeys?: readonly string[]
  /** While something is stored under one of them, a slow disk is waited for. Otherwise the app starts without it. */
  readonly vitalKeys?: readonly string[]
}

export type BoxListener = (key: string, value: BoxValue | undefined) => void

export type BoxValue = boolean | number | string | BoxValue[] | { [key: string]: BoxValue | null }

/** An open box holds all its values in memory, so reads answer at once. */
export interface Box {
  get(key: string): BoxValue | undefined
  keys(): string[]
  /** Readable at once; resolves when it is on disk. */
  put(key: string, value: BoxValue): Promise<void>
  remove(key: string): Promise<void>
  clear(): Promise<void>
}

export class ChannelError extends Error {
  constructor(
    readonly code: string,
    message: string,
    readonly details: unknown = null,
  ) {
    super(message)
    this.name = 'ChannelError'
  }
}

/** `code` of the `ChannelError` when the native side has no such channel or method. */
export const NOT_IMPLEMENTED = 'not-implemented'
/** The one when it has not answered in time: nobody knows whether the call has done something. */
export const NO_ANSWER = 'timeout'

/** The named channels of the app's native side. */
export interface NativeChannels {
  /** Ends once it is known who answers: a phone app may take its time to say its first word. */
  readonly ready: Promise<unknown>
  /** Rejects with a `ChannelError`. */
  invoke(channel: ChannelName, method: string, args?: unknown): Promise<unknown>
  /** Answers the calls that the native side makes; one handler a channel. */
  handle(channel: ChannelName, handler: (method: string, args: unknown) => unknown): void
  events(channel: ChannelName, listener: (event: unknown) => void): () => void
}

export type LifecycleState = 'resumed' | 'inactive' | 'hidden' | 'paused' | 'detached'
export interface Lifecycle {
  readonly state: LifecycleState
  subscribe(listener: (state: LifecycleState) => void, listening?: Listening): () => void
}

export interface DeviceInfo {
  readonly manufacturer: string
  readonly model: string
  readonly osVersion: string
}

export interface Clipboard {
  write(text: string): Promise<void>
  /** Empty when there is none or the user refuses. */
  read(): Promise<string>
}

export type PermissionKind =
  'notification' | 'microphone' | 'camera' | 'photos' | 'videos' | 'storage' | 'location' | 'overlay'
export type PermissionStatus = 'granted' | 'limited' | 'provisional' | 'denied' | 'permanentlyDenied'
export interface Permissions {
  status(kind: PermissionKind): Promise<PermissionStatus>
  request(...kinds: PermissionKind[]): Promise<Partial<Record<PermissionKind, PermissionStatus>>>
  openAppSettings(): Promise<boolean>
}
export function isAllowed(status: PermissionStatus | undefined): boolean {
  return status === 'granted' || status === 'limited' || status === 'provisional'
}

export interface LocalNotification {
  id: number
  title: string
  body: string
  /** The address of a picture beside the text; the app's own when not given. */
  picture?: string
  /** Comes back when the user taps the notification. */
  payload?: string
}
export interface Notifications {
  show(notification: LocalNotification): Promise<void>
  cancel(id: number): void
  onTap(listener: (payload: string) => void): () => void
}

export interface Vibration {
  /** Vibrates for a time, or for times of on and off in turn. */
  vibrate(ms: number | number[]): void
  cancel(): void
}

export interface WakeLock {
  enable(): Promise<void>
  disable(): Promise<void>
}

/**
 * A file on the device. `path` is a handle, not an address of a disk: it ends in the file's name with its
 * extension, and every operation that takes a local path accepts it. Handles live as long as the page, unless they are kept.
 */
export interface LocalFile {
  readonly path: string
  readonly name: string
  readonly type: string
  readonly size: number
}
export interface Files {
  /** Empty when the user picks nothing. */
  pick(options: { kind: 'image' | 'video' | 'any'; max: number }): Promise<LocalFile[]>
  /** Null when the user leaves the camera, or the signal aborts; rejects when it is refused or missing. */
  takePhoto(camera?: 'front' | 'rear', signal?: AbortSignal): Promise<LocalFile | null>
  recordVideo(camera?: 'front' | 'rear', signal?: AbortSignal): Promise<LocalFile | null>
  /** Keeps bytes under a new handle. */
  create(name: string, blob: Blob): LocalFile
  /** Lets a file that is still to be sent outlive the app, for a week. */
  keep(path: string): Promise<void>
  /** The file has been sent: it ends with the app again. */
  release(path: string): Promise<void>
  /** Null when the handle is unknown or its file has been deleted. */
  read(path: string): Promise<Blob | null>
  /** An address that an image, audio or video element can show; null like `read`. */
  url(path: string): string | null
  delete(path: string): Promise<void>
  /** In bytes: what could be deleted without a loss. Files that are kept don't count. */
  cacheSize(): Promise<number>
  clearCache(): Promise<void>
}

export type AudioState = 'stopped' | 'playing' | 'paused' | 'completed'

/** The browser plays sound only after the user has touched the page; a sound nobody asked for stays silent. */
export class PlaybackBlockedError extends Error {
  override readonly name = 'PlaybackBlockedError'
}

export interface AudioPlayer {
  readonly state: AudioState
  /** Position and duration in ms; the duration is 0 until it is known. */
  readonly position: number
  readonly duration: number
  /**
   * An address or a local path. Rejects when it cannot be played, with a `PlaybackBlockedError` when the
   * browser only wants a touch first. Resolves too when `stop` or another `play` comes before the sound.
   */
  play(source: string, options?: PlayOptions): Promise<void>
  pause(): void
  resume(): Promise<void>
  seek(ms: number): void
  stop(): void
  onState(listener: (state: AudioState) => void): () => void
  /**
   * Runs a few times a second while something plays, and after a seek. It comes with the sound, not from a timer of
   * the page, so it goes on while the screen is off.
   */
  onProgress(listener: () => void): () => void
  dispose(): void
}
export interface PlayOptions {
  loop?: boolean
  volume?: number
  /** Where to begin, in ms. */
  from?: number
}

/** A sound as the phone shows it beside its own keys: on the locked screen, in the notifications. */
export interface NowPlaying {
  readonly title: string
  readonly artist: string
  /** The address of a picture; empty when there is none. */
  readonly picture: string
  readonly playing: boolean
  /** In ms. */
  readonly position: number
  readonly duration: number
}
/** What the user does there, or with the keys of a headset. */
export interface MediaKeys {
  play(): void
  pause(): void
  seekBy(ms: number): void
  seekTo(ms: number): void
}
export interface AudioRecorder {
  /** Rejects when the microphone is refused or missing. */
  start(): Promise<void>
  /** Null when nothing was recorded. */
  stop(): Promise<{ file: LocalFile; durationMs: number } | null>
  /** Stops and forgets what was recorded. */
  cancel(): Promise<void>
  /** The loudest moment since this was last read, in dBFS: 0 is the loudest, -160 is silence. */
  amplitude(): number
}
export interface Audio {
  createPlayer(): AudioPlayer
  /**
   * AAC where the device can; `wav` where the service asks for it. `raw` leaves the sound as loud as it was, with its
   * noise and echo: whoever measures the loudness wants that.
   */
  createRecorder(format?: 'm4a' | 'wav', options?: { raw?: boolean }): AudioRecorder
  /** Null takes away what the phone shows. */
  showPlaying(now: NowPlaying | null, keys: MediaKeys): void
}
