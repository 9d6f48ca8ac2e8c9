import type { Files, LocalFile } from '../Platform'

/**
 * Files in memory. The test first puts the files that the user will choose or take into `picks`, `photo` and `video`.
 */
export class FakeFiles implements Files {
  /** The files of the next pickers, one entry a call; without an entry the user cancels. */
  readonly picks: LocalFile[][] = []
  photo: LocalFile | null = null
  video: LocalFile | null = null
  readonly kept = new Set<string>()
  readonly #blobs = new Map<string, Blob>()
  #next = 1

  async pick({ max }: { max: number }): Promise<LocalFile[]> {
    return (this.picks.shift() ?? []).slice(0, max)
  }

  async takePhoto(): Promise<LocalFile | null> {
    return this.photo
  }

  async recordVideo(): Promise<LocalFile | null> {
    return this.video
  }

  create(name: string, blob: Blob): LocalFile {
    const path = `local://${this.#next++}/${name}`
    this.#blobs.set(path, blob)
    return { path, name, type: blob.type, size: blob.size }
  }

  async keep(path: string): Promise<void> {
    this.kept.add(path)
  }

  async release(path: string): Promise<void> {
    this.kept.delete(path)
  }

  async read(path: string): Promise<Blob | null> {
    return this.#blobs.get(path) ?? null
  }

  /** Whether the file is still there. */
  exists(path: string): boolean {
    return this.#blobs.has(path)
  }

  /** The number of files. */
  get count(): number {
    return this.#blobs.size
  }

  url(path: string): string | null {
    return this.#blobs.has(path) ? `blob:${path}` : null
  }

  async delete(path: string): Promise<void> {
    this.#blobs.delete(path)
    this.kept.delete(path)
  }

  async cacheSize(): Promise<number> {
    return this.#unkept().reduce((sum, path) => sum + (this.#blobs.get(path)?.size ?? 0), 0)
  }

  async clearCache(): Promise<void> {
    for (const path of this.#unkept()) this.#blobs.delete(path)
  }

  #unkept = () => [...this.#blobs.keys()].filter((path) => !this.kept.has(path))
}
