import { log } from '../../log'
import type { Files, LocalFile } from '../../Platform'
import { randomId } from '../../randomId'
import type { BrowserLifecycle } from '../BrowserLifecycle'
import { isPhone } from '../isPhone'
import { KeptFiles } from './KeptFiles'

const ACCEPT = { image: 'image/*', video: 'video/*', any: 'image/*,video/*' }
type Facing = 'front' | 'rear'

export class BrowserFiles implements Files {
  readonly #files = new Map<string, { blob: Blob; url: string | null }>()
  readonly #kept: KeptFiles
  readonly #keptPaths = new Set<string>()
  #restoring: Promise<void> | null = null

  constructor(
    private readonly lifecycle: BrowserLifecycle,
    profile = '',
  ) {
    this.#kept = new KeptFiles(profile)
  }

  /** Finds the files that earlier runs and other windows have kept. Only after this does `url` know them. */
  restore(): Promise<void> {
    this.#restoring ??= this.#restore().finally(() => {
      this.#restoring = null
    })
    return this.#restoring
  }

  async #restore(): Promise<void> {
    try {
      for (const [path, blob] of await this.#kept.load()) {
        if (!this.#files.has(path)) this.#files.set(path, { blob, url: null })
        this.#keptPaths.add(path)
      }
    } catch (error) {
      log.error('Files of before could not be read', error)
    }
  }

  async pick({ kind, max }: { kind: 'image' | 'video' | 'any'; max: number }): Promise<LocalFile[]> {
    const { pickFiles } = await import('./pickFiles')
    const picked = await pickFiles(this.lifecycle, { accept: ACCEPT[kind], multiple: max > 1 })
    return picked.slice(0, Math.max(max, 1)).map((file) => this.create(file.name, file))
  }

  takePhoto(camera: Facing = 'rear', signal?: AbortSignal): Promise<LocalFile | null> {
    return this.#capture('image', camera, signal)
  }

  recordVideo(camera: Facing = 'rear', signal?: AbortSignal): Promise<LocalFile | null> {
    return this.#capture('video', camera, signal)
  }

  /**
   * Makes a file with a new handle. A handle is never used again, not even after a restart: messages that wait to be
   * sent name their file by it.
   */
  create(name: string, blob: Blob): LocalFile {
    const safe = name.replace(/[\\/?#]/g, '_') || 'file'
    const path = `local://${randomId()}/${safe}`
    this.#files.set(path, { blob, url: null })
    return { path, name: safe, type: blob.type, size: blob.size }
  }

  async keep(path: string): Promise<void> {
    const file = this.#files.get(path)
    if (!file) return
    this.#keptPaths.add(path)
    await this.#kept.keep(path, file.blob)
  }

  release(path: string): Promise<void> {
    this.#keptPaths.delete(path)
    return this.#kept.delete(path)
  }

  async read(path: string): Promise<Blob | null> {
    if (!this.#files.has(path)) await this.restore()
    return this.#files.get(path)?.blob ?? null
  }

  url(path: string): string | null {
    const file = this.#files.get(path)
    if (!file) return null
    file.url ??= URL.createObjectURL(file.blob)
    return file.url
  }

  async delete(path: string): Promise<void> {
    const url = this.#files.get(path)?.url
    if (url) URL.revokeObjectURL(url)
    this.#files.delete(path)
    this.#keptPaths.delete(path)
    await this.#kept.delete(path).catch((error) => log.error('A kept file could not be deleted', error))
  }

  async cacheSize(): Promise<number> {
    return this.#unkept().reduce((sum, path) => sum + (this.#files.get(path)?.blob.size ?? 0), 0)
  }

  async clearCache(): Promise<void> {
    await Promise.all(this.#unkept().map((path) => this.delete(path)))
  }

  #unkept = () => [...this.#files.keys()].filter((path) => !this.#keptPaths.has(path))

  async #capture(kind: 'image' | 'video', camera: Facing, signal?: AbortSignal): Promise<LocalFile | null> {
    const facing = camera === 'front' ? 'user' : 'environment'
    if (isPhone()) {
      const { pickFiles } = await import('./pickFiles')
      const [file] = await pickFiles(this.lifecycle, {
        accept: ACCEPT[kind],
        multiple: false,
        capture: facing,
      })
      return file ? this.create(file.name, file) : null
    }
    const { openCamera } = await import('./openCamera')
    const taken = await openCamera(this.lifecycle, kind, facing, signal)
    return taken && this.create(taken.name, taken.blob)
  }
}
