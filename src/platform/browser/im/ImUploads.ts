import type { ImContent } from '../../im'
import type { WindowFrame } from './protocol'

const LIMIT = 60_000

/** Pictures and voices that the app has not stored anywhere yet. */
export class ImUploads {
  readonly #waiting = new Map<string, (key: string) => void>()

  constructor(
    private readonly transmit: (frame: WindowFrame | Blob) => boolean,
    private readonly readFile: (path: string) => Promise<Blob | null>,
  ) {}

  /** Gives the content its remote address where it has only a local one. Rejects when that fails. */
  async complete(uid: string, content: ImContent): Promise<void> {
    if ((content.kind !== 'image' && content.kind !== 'voice') || content.remoteUrl) return
    const blob = await this.readFile(content.localPath)
    if (!blob) throw new Error(`There is no file ${content.localPath}`)
    const key = await new Promise<string>((resolve) => {
      this.#waiting.set(uid, resolve)
      setTimeout(() => this.stored(uid, ''), LIMIT)
      const extension = /\.(\w+)$/.exec(content.localPath)?.[1] ?? blob.type.replace(/^.*\//, '')
      const sent = this.transmit({ type: 'file', uid, extension }) && this.transmit(blob)
      if (!sent) this.stored(uid, '')
    })
    if (!key) throw new Error('The service did not take the file')
    content.remoteUrl = key
  }

  /** An empty key: it was refused. */
  stored(uid: string, key: string): void {
    this.#waiting.get(uid)?.(key)
    this.#waiting.delete(uid)
  }

  /** The connection broke: the service forgets half of a file. */
  failAll(): void {
    for (const uid of [...this.#waiting.keys()]) this.stored(uid, '')
  }
}
