import type { ImEngine } from './im'
import type { ChannelName } from './phone/channelNames'
import type { RtcEngine } from './rtc'
import type { Listening } from './untilStopped'
import type { Video } from './video'

/**
 * Everything that the app asks of the phone and of SDKs. In a phone app the native side answers; in a browser
 * `platform/browser` does, with the browser's own facilities; in tests a fake does.
 */
export interface Platform {
  /** "ohos" for HarmonyOS; all other systems take the Android branches. */
  readonly name: 'android' | 'ohos'
  /** The edition that somebody wants to try instead of the build's own; "" when nobody does. */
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
  /** Whether the user can allow notifications at all: browsers of iPhones have none. */
  readonly canNotify: boolean
  readonly vibration: Vibration
  readonly wakeLock: WakeLock
  readonly turns: Turns
  readonly files: Files
  readonly audio: Audio
  readonly video: Video
  /** Makes the messaging engine, once for the whole run; null when it cannot be made. */
  createImEngine(appKey: string): Promise<ImEngine | null>
  /**
   * Whether the app needs the camera's permission to take a photo or film. A phone's browser opens the phone's own camera
   * app for that, which needs none.
   */
  readonly asksForCamera: boolean
  /** Whether the device can connect people at all. */
  readonly canCall: boolean
  /** Makes the engine for the sound and the pictures of calls, once for the whole run. */
  createRtcEngine(): Promise<RtcEngine>
  /** Opens the front camera alone, upright as in a call. The camera turns off when the signal aborts. */
  openCamera(signal: AbortSignal): Promise<MediaStreamTrack>
  /** Starts the app anew; stored data stay. */
  restart(): void
  /** Ends the app. A browser shows a page that leads back to it. */
  quit(): void
  /**
   * Closes a view that the host has laid over the app, such as a payment app; false when there is none. The back key
   * closes these first.
   */
  closeOverlay(): boolean
  /** Called when the user has gone back from the first page. */
  leave(): void
  /** Opens an address in the system's browser, or in the app to which its scheme belongs; false when it cannot. */
  openOutside(address: string): boolean
}

/** Turns for work that only one window of the same browser may do at a time. */
export interface Turns {
  /**
   * Takes the turn with this name, after the window that has it now, and keeps it until the signal aborts or the page
   * ends. Resolves when this window has the turn, or when the signal has aborted before.
   */
  take(name: string, signal: AbortSignal): Promise<void>
  /** Whether a window has the turn with this name; it may be this window. */
  isTaken(name: string): Promise<boolean>
}

/** Named key-value boxes on the device. */
export interface Boxes {
  /**
   * Opens a box; all callers get the same object. Rejects when the box cannot be read. A single unreadable value is
   * left out.
   */
  open(name: string, options?: BoxOptions): Promise<Box>
  delete(name: string): Promise<void>
  /**
   * Calls the listener for each key that another window of the same browser has written or removed. The values that
   * this window has read stay as they are.
   */
  onWrittenElsewhere(name: string, listener: BoxListener, signal?: AbortSignal): void
  /**
   * Whether vital values, such as a login, outlive the page. In a private window they don't, nor if the disk was full when
   * they were written. Known once a box has been opened.
   */
  readonly durable: boolean
}

export interface BoxOptions {
  /** The keys whose values are encrypted at rest. */
  readonly secretKeys?: readonly string[]
  /**
   * The keys for which a slow disk is awaited while they have a value. Without such a value the app starts without the
   * disk.
   */
  readonly vitalKeys?: readonly string[]
}

export type BoxListener = (key: string, value: BoxValue | undefined) => void

export type BoxValue = boolean | number | string | BoxValue[] | { [key: string]: BoxValue | null }

/** An open box holds all its values in memory, so reads answer at once. */
export interface Box {
  get(key: string): BoxValue | undefined
  /**
   * Reads a value from the disk, where another window may have written since the box was opened. Gives the known value
   * if that fails.
   */
  readAnew(key: string): Promise<BoxValue | undefined>
  keys(): string[]
  /** Sets a value. It can be read at once; the promise resolves when it is on disk. */
  put(key: string, value: BoxValue): Promise<void>
  remove(key: string): Promise<void>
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
/**
 * `code` of the `ChannelError` when the native side has not answered in time: nobody knows whether the call has done
 * something.
 */
export const NO_ANSWER = 'timeout'

/** The named channels of the app's native side. */
export interface NativeChannels {
  /** Resolves once it is known who answers: a phone app may take its time to say its first word. */
  readonly ready: Promise<unknown>
  /** Calls a method of the native side. Rejects with a `ChannelError`. */
  invoke(channel: ChannelName, method: string, args?: unknown): Promise<unknown>
  /** Sets the handler for the native side's calls on a channel, which has only one. */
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
  /** Reads the text; "" when there is none or the user refuses. */
  read(): Promise<string>
}

export type PermissionKind =
  'notification' | 'microphone' | 'camera' | 'photos' | 'videos' | 'storage' | 'location' | 'overlay'
export type PermissionStatus = 'granted' | 'limited' | 'provisional' | 'denied' | 'permanentlyDenied'
export interface Permissions {
  status(kind: PermissionKind): Promise<PermissionStatus>
  request(...kinds: PermissionKind[]): Promise<Partial<Record<PermissionKind, PermissionStatus>>>
  /**
   * Leads the user to where they can change what the app may do. A browser first asks for what is wanted, as long as it
   * can: its settings may not list what no page has ever asked for.
   */
  openAppSettings(wanted?: PermissionKind): Promise<boolean>
}
export function isAllowed(status: PermissionStatus | undefined): boolean {
  return status === 'granted' || status === 'limited' || status === 'provisional'
}

export interface LocalNotification {
  id: number
  title: string
  body: string
  /** The address of a picture beside the text; without it the app's own picture is shown. */
  picture?: string
  /** A text that the app gets back when the user taps the notification. */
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
  /** Lets the user choose files; an empty list when they choose none. */
  pick(options: { kind: 'image' | 'video' | 'any'; max: number }): Promise<LocalFile[]>
  /**
   * Lets the user take a photo; null when they leave the camera or the signal aborts. Rejects when the camera is
   * refused or missing.
   */
  takePhoto(camera?: 'front' | 'rear', signal?: AbortSignal): Promise<LocalFile | null>
  recordVideo(camera?: 'front' | 'rear', signal?: AbortSignal): Promise<LocalFile | null>
  /** Makes a file of these bytes, with a new handle. */
  create(name: string, blob: Blob): LocalFile
  /** Keeps a file that is still to be sent beyond the end of the app, for a year. */
  keep(path: string): Promise<void>
  /** Ends the keeping of a file that has been sent: it is lost with the app again. */
  release(path: string): Promise<void>
  /** The file's bytes; null when the handle is unknown or its file has been deleted. */
  read(path: string): Promise<Blob | null>
  /** An address that an image, audio or video element can show; null like `read`. */
  url(path: string): string | null
  delete(path: string): Promise<void>
  /** The size of all files that could be deleted without a loss, in bytes. Kept files don't count. */
  cacheSize(): Promise<number>
  clearCache(): Promise<void>
}

export type AudioState = 'stopped' | 'playing' | 'paused' | 'completed'

/** The error of a sound that the browser refuses: it plays sound only after the user has touched the page. */
export class PlaybackBlockedError extends Error {
  override readonly name = 'PlaybackBlockedError'
}

export interface AudioPlayer {
  readonly state: AudioState
  /** The position in ms, like the duration, which is 0 until it is known. */
  readonly position: number
  readonly duration: number
  /**
   * Plays a sound from an address or a local path. Rejects when it cannot be played, with a `PlaybackBlockedError` when
   * the browser only wants a touch first. Also resolves when `stop` or another `play` comes before the sound.
   */
  play(source: string, options?: PlayOptions): Promise<void>
  pause(): void
  resume(): Promise<void>
  seek(ms: number): void
  stop(): void
  onState(listener: (state: AudioState) => void): () => void
  /**
   * Runs the listener a few times a second while something plays, and after a seek. The calls come with the sound, not
   * from a timer of the page, so they go on while the screen is off.
   */
  onProgress(listener: () => void): () => void
  dispose(): void
}
export interface PlayOptions {
  loop?: boolean
  volume?: number
  /** The position at which to begin, in ms. */
  from?: number
  /** Whether a sound that the system has paused goes on when the user comes back to the app or touches the screen. */
  goesOn?: boolean
}

/** A sound as the phone shows it beside its own keys: on the locked screen, in the notifications. */
export interface NowPlaying {
  readonly title: string
  readonly artist: string
  /** The address of a picture; "" when there is none. */
  readonly picture: string
  readonly playing: boolean
  /** The position in ms, like the duration. */
  readonly position: number
  readonly duration: number
}
/** The keys on the locked screen, in the notifications and on a headset. */
export interface MediaKeys {
  play(): void
  pause(): void
  seekBy(ms: number): void
  seekTo(ms: number): void
}
export interface AudioRecorder {
  /** Whether the system has taken the microphone away while it records, as with headphones that are pulled out. */
  readonly isLost: boolean
  /** Starts to record. Rejects when the microphone is refused or missing. */
  start(): Promise<void>
  /** Ends the recording; null when nothing was recorded. Rejects when the microphone was lost meanwhile. */
  stop(): Promise<{ file: LocalFile; durationMs: number } | null>
  /** Ends the recording and throws it away. */
  cancel(): Promise<void>
  /** The loudest moment since the last call, in dBFS: 0 is the loudest, -160 is silence. */
  amplitude(): number
}
export interface Audio {
  createPlayer(): AudioPlayer
  /**
   * Makes a recorder. "m4a" gives AAC where the device can write it; the service asks for "wav" in some places. `raw`
   * leaves noise, echo and loudness as they are, for code that measures the loudness.
   */
  createRecorder(format?: 'm4a' | 'wav', options?: { raw?: boolean }): AudioRecorder
  /** Shows the present sound beside the phone's own keys; null removes it. */
  showPlaying(now: NowPlaying | null, keys: MediaKeys): void
}
