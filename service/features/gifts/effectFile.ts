import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises'
import type { GiftPicture } from '../../../art/gifts/drawGift'
import { drawGiftEffect } from '../../../art/gifts/effects'
import { type FileMaker, madeOnce } from '../../files'

const folder = new URL('../../../node_modules/.cache/gifts/', import.meta.url)
const art = new URL('../../../art/gifts/', import.meta.url)

const version = () =>
  readdirSync(art)
    .reduce((hash, name) => hash.update(readFileSync(new URL(name, art))), createHash('sha1'))
    .digest('hex')
    .slice(0, 12)

const effects = new Map<GiftPicture, FileMaker>()

/** What plays when a gift arrives. Drawing one takes a second or more: it is kept until the drawings change. */
export function effectFile(name: GiftPicture): FileMaker {
  const effect = effects.get(name) ?? madeOnce('image/webp', () => readOrDraw(name))
  effects.set(name, effect)
  return effect
}

async function readOrDraw(name: GiftPicture): Promise<Uint8Array> {
  const file = new URL(`${name}-${version()}.webp`, folder)
  const known = await readFile(file).catch(() => null)
  if (known) return known
  const drawn = await drawGiftEffect(name)
  await mkdir(folder, { recursive: true })
  // Whole or not at all, also when the service is stopped now.
  const part = new URL(`${name}.${process.pid}.part`, folder)
  await writeFile(part, drawn)
  await rename(part, file)
  return drawn
}
