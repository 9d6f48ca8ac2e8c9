import { randomUUID } from 'node:crypto'
import { rm } from 'node:fs/promises'
import { expect, test } from 'vitest'
import { keptFile } from './keptFile'

test('two who ask for a new file at once both get it, and it is kept', async () => {
  const folder = `test-${randomUUID()}`
  const bytes = new Uint8Array(1_000_000).fill(7)
  const ask = () => keptFile(`${folder}/file`, async () => bytes)
  try {
    const files = [...(await Promise.all([ask(), ask(), ask()])), await ask()]
    expect(files.every((file) => Buffer.compare(file, bytes) === 0)).toBe(true)
  } finally {
    await rm(new URL(`../node_modules/.cache/${folder}`, import.meta.url), { recursive: true })
  }
})
