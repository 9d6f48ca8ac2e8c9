import { isAllowed, type PermissionKind, type PermissionStatus, type Permissions } from '../Platform'
import type { BrowserLifecycle } from './BrowserLifecycle'

/**
 * The browser's names for the permissions that it has. Files come through pickers, and the page may always draw on
 * itself.
 */
const QUERIES: Partial<Record<PermissionKind, string>> = {
  notification: 'notifications',
  microphone: 'microphone',
  camera: 'camera',
  location: 'geolocation',
}

export class BrowserPermissions implements Permissions {
  /**
   * The answers to past requests, for browsers that don't tell the status of every kind. Firefox goes on saying
   * "prompt" after a consent that it was not told to remember.
   */
  readonly #answers = new Map<PermissionKind, PermissionStatus>()

  #tellsChanges = false

  constructor(private readonly lifecycle: BrowserLifecycle) {}

  async status(kind: PermissionKind): Promise<PermissionStatus> {
    const name = QUERIES[kind]
    if (!name) return 'granted'
    if (kind === 'notification' && typeof Notification === 'undefined') return 'permanentlyDenied'
    try {
      const { state } = await navigator.permissions.query({ name: name as PermissionName })
      if (state !== 'prompt') return state === 'granted' ? 'granted' : 'permanentlyDenied'
    } catch {
      // The browser doesn't know this kind of permission.
    }
    return this.#answers.get(kind) ?? 'denied'
  }

  async request(...kinds: PermissionKind[]): Promise<Partial<Record<PermissionKind, PermissionStatus>>> {
    const result: Partial<Record<PermissionKind, PermissionStatus>> = {}
    for (const kind of kinds) result[kind] = await this.status(kind)

    const asked = kinds.filter((kind) => result[kind] === 'denied')
    // The browser asks for microphone and camera in one question, since a call needs both.
    const media: PermissionKind[] = asked.filter((kind) => kind === 'microphone' || kind === 'camera')
    if (media.length) await this.#ask(media)
    for (const kind of asked) if (!media.includes(kind)) await this.#ask([kind])

    for (const kind of asked) {
      result[kind] = this.#answers.get(kind) === 'granted' ? 'granted' : await this.status(kind)
    }
    return result
  }

  /** Tells the user where the browser's settings are, since a page cannot open them. */
  async openAppSettings(wanted?: PermissionKind): Promise<boolean> {
    void this.#tellChanges()
    if (wanted && (await this.status(wanted)) === 'denied') {
      const answers = await this.request(wanted)
      this.#tellChange()
      // Some browsers don't tell that they refuse by themselves, so only a consent is sure to be the user's answer.
      if (isAllowed(answers[wanted])) return true
    }
    const { showHostDialog } = await import('./hostDialog')
    return showHostDialog(
      this.lifecycle,
      '请点击浏览器地址栏左侧的图标，\n在网站设置中修改权限，然后回到这里。',
      '我知道了',
    )
  }

  /** Makes the app look at its permissions again, as it does when the user is back from the settings. */
  #tellChange = () => this.lifecycle.cover()()

  /** The browser's settings may lie over the page without hiding it, so each change there is told of. */
  async #tellChanges(): Promise<void> {
    if (this.#tellsChanges) return
    this.#tellsChanges = true
    for (const name of Object.values(QUERIES)) {
      try {
        const status = await navigator.permissions.query({ name: name as PermissionName })
        status.addEventListener('change', this.#tellChange)
      } catch {
        // The browser doesn't know this kind of permission.
      }
    }
  }

  async #ask(kinds: PermissionKind[]): Promise<void> {
    let allowed = false
    try {
      if (kinds[0] === 'notification') allowed = (await Notification.requestPermission()) === 'granted'
      else if (kinds[0] === 'location') allowed = await askForLocation()
      else allowed = await askForMedia(kinds)
    } catch (error) {
      const deviceMissing = error instanceof DOMException && error.name === 'NotFoundError'
      if (deviceMissing && kinds.length > 1) {
        for (const kind of kinds) await this.#ask([kind])
        return
      }
      // Nobody has refused a camera that is missing, and a video call goes on without one.
      allowed = deviceMissing && kinds[0] === 'camera'
    }
    for (const kind of kinds) this.#answers.set(kind, allowed ? 'granted' : 'denied')
  }
}

async function askForMedia(kinds: PermissionKind[]): Promise<boolean> {
  const wanted = { audio: kinds.includes('microphone'), video: kinds.includes('camera') }
  const stream = await navigator.mediaDevices.getUserMedia(wanted)
  for (const track of stream.getTracks()) track.stop()
  return true
}

/** Asks for the position; true when the user has agreed. Any failure but a refusal comes after their consent. */
function askForLocation(): Promise<boolean> {
  return new Promise((resolve) => {
    navigator.geolocation.getCurrentPosition(
      () => resolve(true),
      (error) => resolve(error.code !== error.PERMISSION_DENIED),
      { maximumAge: Number.POSITIVE_INFINITY, timeout: 10_000 },
    )
  })
}
