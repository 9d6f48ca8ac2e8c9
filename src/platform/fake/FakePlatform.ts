import { setPlatform } from '../current'
import type { ImEngine } from '../im'
import type {
  Clipboard,
  DeviceInfo,
  Lifecycle,
  LifecycleState,
  LocalNotification,
  Notifications,
  PermissionKind,
  PermissionStatus,
  Permissions,
  Platform,
  Turns,
  Vibration,
  WakeLock,
} from '../Platform'
import { Listeners, type Listening } from '../untilStopped'
import { FakeAudio } from './FakeAudio'
import { type BoxSeed, FakeBoxes } from './FakeBoxes'
import { type Answer, FakeChannels } from './FakeChannels'
import { FakeFiles } from './FakeFiles'
import { FakeRtcEngine } from './FakeRtcEngine'
import { FakeVideo } from './FakeVideo'

/**
 * The host for tests: all in memory, answers at once, and everything that can go wrong on a phone can be
 * scripted.
 *
 *     const phone = installFakePlatform({ name: 'ohos', boxes: { user_data: { session_id: 's1' } } })
 *     phone.channels.answer('native_wechat', 'initialize', true)
 *     phone.channels.answer('native_bridge', 'late_init.initSdk', never)
 *     phone.permissions.table.microphone = 'denied'
 *     phone.boxes.failOpens = 1
 *     phone.lifecycle.emit('paused')
 *     expect(phone.vibration.log).toEqual([200])
 */
export class FakePlatform implements Platform {
  name: 'android' | 'ohos'
  readonly edition: string
  readonly boxes: FakeBoxes
  readonly channels: FakeChannels
  readonly lifecycle = new FakeLifecycle()
  readonly appVersion: string
  readonly clipboard = new FakeClipboard()
  readonly permissions: FakePermissions
  readonly notifications = new FakeNotifications()
  readonly vibration = new FakeVibration()
  readonly wakeLock = new FakeWakeLock()
  readonly turns = new FakeTurns()
  readonly files = new FakeFiles()
  readonly audio = new FakeAudio(this.files)
  readonly video = new FakeVideo()
  canCall = true
  asksForCamera = true
  canNotify = true
  readonly rtc = new FakeRtcEngine()
  im: ImEngine | null
  readonly #device: DeviceInfo
  /** Whether a camera is open without a call. Opening takes as long as `cameraOpens`, and fails if that rejects. */
  cameraOn = false
  cameraOpens: Promise<unknown> = Promise.resolve()
  /** The number of times that the app has asked for a restart. */
  restarts = 0
  /** The number of times that the app has asked to be closed. */
  quits = 0
  readonly openedOutside: string[] = []

  constructor(options: FakePlatformOptions = {}) {
    this.name = options.name ?? 'android'
    this.edition = options.edition ?? ''
    this.boxes = new FakeBoxes(options.boxes)
    this.channels = new FakeChannels(options.channels)
    this.permissions = new FakePermissions(options.permissions)
    this.im = options.im ?? null
    this.appVersion = options.appVersion ?? '1.0.0'
    this.#device = { manufacturer: 'Fake', model: 'Phone 1', osVersion: '14', ...options.device }
  }

  async device(): Promise<DeviceInfo> {
    return this.#device
  }

  async createImEngine(): Promise<ImEngine | null> {
    return this.im
  }

  async createRtcEngine(): Promise<FakeRtcEngine> {
    return this.rtc
  }

  async openCamera(signal: AbortSignal): Promise<MediaStreamTrack> {
    await this.cameraOpens
    signal.throwIfAborted()
    this.cameraOn = true
    signal.addEventListener('abort', () => {
      this.cameraOn = false
    })
    return new EventTarget() as MediaStreamTrack
  }

  restart(): void {
    this.restarts++
  }

  quit(): void {
    this.quits++
  }

  closeOverlay(): boolean {
    return false
  }

  leave(): void {}

  openOutside(address: string): boolean {
    this.openedOutside.push(address)
    return true
  }
}

export interface FakePlatformOptions {
  name?: 'android' | 'ohos'
  edition?: string
  boxes?: BoxSeed
  /** The answers by channel and method; see `FakeChannels`. */
  channels?: Record<string, Record<string, Answer>>
  permissions?: Partial<Record<PermissionKind, PermissionStatus>>
  appVersion?: string
  device?: Partial<DeviceInfo>
  im?: ImEngine | null
}

/** Makes a fake host and sets it as the app's platform. */
export function installFakePlatform(options?: FakePlatformOptions): FakePlatform {
  const fake = new FakePlatform(options)
  setPlatform(fake)
  return fake
}

class FakeLifecycle implements Lifecycle {
  state: LifecycleState = 'resumed'
  readonly #listeners = new Listeners<[LifecycleState]>()

  subscribe(listener: (state: LifecycleState) => void, listening?: Listening): () => void {
    return this.#listeners.add(listener, listening)
  }

  emit(...states: LifecycleState[]): void {
    for (const state of states) {
      this.state = state
      this.#listeners.tell(state)
    }
  }
}

class FakeClipboard implements Clipboard {
  text = ''

  async write(text: string): Promise<void> {
    this.text = text
  }

  async read(): Promise<string> {
    return this.text
  }
}

/** Permissions that are all granted, unless the table says otherwise. */
class FakePermissions implements Permissions {
  /** The user's answers to requests; a kind without an entry keeps its status. */
  readonly answers: Partial<Record<PermissionKind, PermissionStatus>> = {}
  readonly requested: PermissionKind[] = []
  settingsOpened = 0

  constructor(readonly table: Partial<Record<PermissionKind, PermissionStatus>> = {}) {}

  async status(kind: PermissionKind): Promise<PermissionStatus> {
    return this.table[kind] ?? 'granted'
  }

  async request(...kinds: PermissionKind[]): Promise<Partial<Record<PermissionKind, PermissionStatus>>> {
    this.requested.push(...kinds)
    const result: Partial<Record<PermissionKind, PermissionStatus>> = {}
    for (const kind of kinds) {
      result[kind] = this.answers[kind] ?? this.table[kind] ?? 'granted'
      this.table[kind] = result[kind]
    }
    return result
  }

  async openAppSettings(): Promise<boolean> {
    this.settingsOpened++
    return true
  }
}

class FakeNotifications implements Notifications {
  /** The notifications on show, by id. */
  readonly shown = new Map<number, LocalNotification>()
  readonly #listeners = new Set<(payload: string) => void>()

  async show(notification: LocalNotification): Promise<void> {
    this.shown.set(notification.id, notification)
  }

  cancel(id: number): void {
    this.shown.delete(id)
  }

  onTap(listener: (payload: string) => void): () => void {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  tap(id: number): void {
    const payload = this.shown.get(id)?.payload ?? ''
    this.shown.delete(id)
    for (const listener of [...this.#listeners]) listener(payload)
  }
}

class FakeVibration implements Vibration {
  /** The vibrations that were asked for; `cancel` adds "cancel". */
  readonly log: (number | number[] | 'cancel')[] = []

  vibrate(ms: number | number[]): void {
    this.log.push(ms)
  }

  cancel(): void {
    this.log.push('cancel')
  }
}

class FakeWakeLock implements WakeLock {
  enabled = false

  async enable(): Promise<void> {
    this.enabled = true
  }

  async disable(): Promise<void> {
    this.enabled = false
  }
}

class FakeTurns implements Turns {
  /** The names of taken turns. Add a name to play another window that has it. */
  readonly taken = new Set<string>()
  readonly #waiting = new Map<string, () => void>()

  async take(name: string, signal: AbortSignal): Promise<void> {
    if (this.taken.has(name)) await new Promise<void>((free) => this.#waiting.set(name, free))
    if (signal.aborted) return
    this.taken.add(name)
    signal.addEventListener('abort', () => this.free(name), { once: true })
  }

  /** Ends the turn with this name, also that of another window. */
  free(name: string): void {
    this.taken.delete(name)
    this.#waiting.get(name)?.()
    this.#waiting.delete(name)
  }

  async isTaken(name: string): Promise<boolean> {
    return this.taken.has(name)
  }
}
