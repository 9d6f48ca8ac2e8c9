import { randomUUID } from 'node:crypto'
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises'

const cache = new URL('../node_modules/.cache/', import.meta.url)

/** Gives a file that takes time to make. The first call makes the file and keeps it on the disk, for all later runs. */
export async function keptFile(path: string, make: () => Promise<Uint8Array>): Promise<Uint8Array> {
  const file = new URL(path, cache)
  const known = await readFile(file).catch(() => null)
  if (known) return known
  const made = await make()
  await mkdir(new URL('.', file), { recursive: true })
  // The file appears whole or not at all, also when the service is stopped now or another process makes the same file.
  const part = new URL(`${path}.${randomUUID()}.part`, cache)
  await writeFile(part, made)
  await rename(part, file)
  return made
}
