import { BoxDatabase } from '../boxes/BoxDatabase'

const BOX = 'kept'
const KEPT_MS = 365 * 24 * 60 * 60 * 1000

type Content = { readonly blob: Blob } | { readonly bytes: ArrayBuffer; readonly type: string }
type KeptFile = Content & { readonly keptAt: number }

/** Files that outlive the page, for a year: people come back to drafts and unsent pictures after long. */
export class KeptFiles {
  readonly #database: BoxDatabase

  constructor(profile = '') {
    this.#database = new BoxDatabase(profile ? `files-${profile}` : 'files')
  }

  /** Reads the kept files, by their paths. */
  async load(): Promise<Map<string, Blob>> {
    const files = new Map<string, Blob>()
    const remove: string[] = []
    for (const { key, value } of await this.#database.readAll(BOX)) {
      const file = value as KeptFile
      if (Date.now() - file.keptAt < KEPT_MS) files.set(key, blobOf(file))
      else remove.push(key)
    }
    if (remove.length > 0) await this.#database.write(BOX, { remove })
    return files
  }

  async keep(path: string, blob: Blob): Promise<void> {
    const write = (content: Content) =>
      this.#database.write(BOX, { put: [{ box: BOX, key: path, value: { ...content, keptAt: Date.now() } }] })
    // Private windows of WebKit refuse a blob. Elsewhere it stays on the disk when the next start loads the files.
    await write({ blob }).catch(async () => write({ bytes: await blob.arrayBuffer(), type: blob.type }))
  }

  delete(path: string): Promise<void> {
    return this.#database.write(BOX, { remove: [path] })
  }
}

const blobOf = (file: Content): Blob =>
  'blob' in file ? file.blob : new Blob([file.bytes], { type: file.type })
