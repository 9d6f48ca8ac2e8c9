import { BoxDatabase } from '../boxes/BoxDatabase'

const BOX = 'kept'
const KEPT_MS = 7 * 24 * 60 * 60 * 1000

/** Files that outlive the page, for a week. */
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
      const { blob, keptAt } = value as { blob: Blob; keptAt: number }
      if (Date.now() - keptAt < KEPT_MS) files.set(key, blob)
      else remove.push(key)
    }
    if (remove.length > 0) await this.#database.write(BOX, { remove })
    return files
  }

  keep(path: string, blob: Blob): Promise<void> {
    const put = [{ box: BOX, key: path, value: { blob, keptAt: Date.now() } }]
    return this.#database.write(BOX, { put })
  }

  delete(path: string): Promise<void> {
    return this.#database.write(BOX, { remove: [path] })
  }
}
