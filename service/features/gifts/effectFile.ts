import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import type { GiftPicture } from '../../../art/gifts/drawGift'
import { drawGiftEffect } from '../../../art/gifts/effects'
import { type FileMaker, madeOnce } from '../../files'
import { keptFile } from '../../keptFile'

const art = new URL('../../../art/gifts/', import.meta.url)

const version = () =>
  readdirSync(art)
    .reduce((hash, name) => hash.update(readFileSync(new URL(name, art))), createHash('sha1'))
    .digest('hex')
    .slice(0, 12)

const effects = new Map<GiftPicture, FileMaker>()

/**
 * The animation that plays when a gift arrives. Drawing an animation takes a second or more, so the file is kept until
 * the drawings change.
 */
export function effectFile(name: GiftPicture): FileMaker {
  const effect =
    effects.get(name) ??
    madeOnce('image/webp', () => keptFile(`gifts/${name}-${version()}.webp`, () => drawGiftEffect(name)))
  effects.set(name, effect)
  return effect
}
