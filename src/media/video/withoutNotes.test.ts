import { expect, test } from 'vitest'
import { withoutNotes } from './withoutNotes'

const bytes = (text: string) => Uint8Array.from(text, (letter) => letter.charCodeAt(0))
function box(name: string, content: string, size = content.length + 8): string {
  const digits = [24, 16, 8, 0].map((shift) => String.fromCharCode((size >>> shift) & 255)).join('')
  return digits + name + content
}
const told = async (film: string) => {
  const result = await withoutNotes(new Blob([bytes(film)], { type: 'video/mp4' }))
  expect(result.type).toBe('video/mp4')
  return new TextDecoder('latin1').decode(await result.arrayBuffer())
}

const picture = box('mdat', box('udta', 'as part of the picture'))

test('what the phone and an editor have noted becomes empty room of the same size, before and behind the picture', async () => {
  const empty = (_: string, text: string) => box('free', '\0'.repeat(text.length))
  const film = (note: typeof box) => {
    const described = box(
      'moov',
      box('trak', note('udta', 'loci')) + note('udta', '+31.2304+121.4737/') + note('meta', 'model'),
    )
    const start = box('ftyp', 'isom') + note('uuid', '<exif:GPSLatitude>31,13.8N')
    return [start + picture + described, start + described + picture + note('uuid', 'behind')]
  }
  expect(await Promise.all(film(box).map(told))).toEqual(film(empty))
})

test.each(['', 'no film at all', box('ftyp', 'isom', 3), picture])('%j stays as it is', async (film) => {
  expect(await told(film)).toBe(film)
})
