import type { IncomingMessage, ServerResponse } from 'node:http'
import { HttpError, send } from './http'
import { drawEntry } from './people/entryPicture'
import { hum } from './people/hum'
import { drawMineTile } from './people/minePicture'
import { ageOf } from './people/Person'
import { drawPhoto, drawPortrait, drawScene } from './people/pictures'
import { decodePath } from './StaticFiles'
import type { World } from './world'

/** The length of everybody's voice signature, `people/ID/voice.wav`. */
export const VOICE_SECONDS = 6

const headers = {
  // Uploads come from strangers and pictures may be markup: neither may run under the app's address.
  'content-security-policy': "default-src 'none'; style-src 'unsafe-inline'; sandbox",
  'accept-ranges': 'bytes',
}

/** Stored files by their key: uploads, and the pictures of the people, which are drawn when asked for. */
export function serveCdn(world: World, request: IncomingMessage, response: ServerResponse, pathname: string) {
  // "!350" asks for a smaller copy.
  const key = decodePath(pathname).slice(1).replace(/!\d+$/, '')
  const object = world.objects.get(key)
  if (object) return sendRange(request, response, object.type, object.bytes)
  const [, hummer] = /^people\/(\d+)\/voice\.wav$/.exec(key) ?? []
  if (hummer && world.person(Number(hummer))) {
    return sendRange(request, response, 'audio/wav', hum(Number(hummer), VOICE_SECONDS))
  }
  const svg = drawnPicture(world, key)
  if (svg === null) throw new HttpError(404, 'No such object')
  send(response, 200, 'image/svg+xml', svg, { ...headers, 'cache-control': 'public, max-age=3600' })
}

function drawnPicture(world: World, key: string): string | null {
  const [, id, kind, number] = /^people\/(\d+)\/(?:(head)|photo-(\d+))\.svg$/.exec(key) ?? []
  if (id !== undefined) {
    const person = world.person(Number(id))
    if (!person) return null
    const age = ageOf(person, world.now())
    return kind ? drawPortrait(person, age) : drawPhoto(person, age, Number(number))
  }
  const [, entry] = /^home\/(\w+)\.svg$/.exec(key) ?? []
  if (entry) return drawEntry(entry)
  const [, tile] = /^mine\/(\w+)\.svg$/.exec(key) ?? []
  if (tile) return drawMineTile(tile)
  // Example pictures of the configuration; a browser goes by the type, not by the name.
  return /^(?:config|user)\/[\w/.-]+\.(?:png|webp|jpe?g)$/.test(key) ? drawScene(key) : null
}

/** Players ask for parts of a sound or film. */
function sendRange(request: IncomingMessage, response: ServerResponse, type: string, bytes: Uint8Array) {
  const all = { ...headers, 'cache-control': 'public, max-age=31536000, immutable' }
  const [, first = '', last = ''] = /^bytes=(\d*)-(\d*)$/.exec(request.headers.range ?? '') ?? []
  if (first === '' && last === '') return send(response, 200, type, bytes, all)
  const start = first === '' ? Math.max(0, bytes.length - Number(last)) : Number(first)
  const end = first === '' || last === '' ? bytes.length - 1 : Math.min(Number(last), bytes.length - 1)
  if (start > end) {
    return send(response, 416, 'text/plain', '', { 'content-range': `bytes */${bytes.length}` })
  }
  send(response, 206, type, bytes.subarray(start, end + 1), {
    ...all,
    'content-range': `bytes ${start}-${end}/${bytes.length}`,
  })
}
