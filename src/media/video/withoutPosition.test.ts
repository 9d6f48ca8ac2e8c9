import { expect, test } from 'vitest'
import { withoutPosition } from './withoutPosition'

const bytes = (text: string) => Uint8Array.from(text, (letter) => letter.charCodeAt(0))
function box(name: string, content: string, size = content.length + 8): string {
  const digits = [24, 16, 8, 0].map((shift) => String.fromCharCode((size >>> shift) & 255)).join('')
  return digits + name + content
}
const told = async (film: string) => {
  const result = await withoutPosition(new Blob([bytes(film)], { type: 'video/mp4' }))
  expect(result.type).toBe('video/mp4')
  return new TextDecoder('latin1').decode(await result.arrayBuffer())
}

const picture = box('mdat', '+31.2304+121.4737/ as part of the picture')
const described = (place: string) => box('moov', `${box('trak', 'x')}${box('udta', box('\xa9xyz', place))}`)

test.each([
  ['+31.2304+121.4737/', '+00.0000+000.0000/'],
  ['-08.1-070.25+003.5/', '+00.0+000.00+000.0/'],
  ['2026-05-12', '2026-05-12'],
])('a film taken at %s is given away as from %s', async (place, left) => {
  for (const [before, after] of [
    [box('ftyp', 'isom'), picture],
    [box('ftyp', 'isom') + picture, ''],
  ]) {
    expect(await told(before + described(place) + after)).toBe(before + described(left) + after)
  }
})

test('a place in numbers, and what an editor has noted, become empty room of the same size', async () => {
  const film = (loci: string, xmp: string, uuid: (text: string) => string) =>
    [
      box('ftyp', 'isom') + uuid('before'),
      box('moov', box('trak', box('udta', loci)) + box('udta', `${box('name', 'sea')}${xmp}\0\0\0\0`)),
      picture + uuid('behind'),
    ].join('')
  const empty = (text: string) => box('free', '\0'.repeat(text.length))
  const place = '\0\0\0\0\x15\xc7home\0\0\x79\x79\0'
  const note = '<exif:GPSLatitude>31,13.8N'
  expect(await told(film(box('loci', place), box('XMP_', note), (text) => box('uuid', text)))).toBe(
    film(empty(place), empty(note), empty),
  )
})

test.each(['', 'no film at all', box('ftyp', 'isom', 3), picture])('%j stays as it is', async (film) => {
  expect(await told(film)).toBe(film)
})
