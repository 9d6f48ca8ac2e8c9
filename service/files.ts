import { createHash } from 'node:crypto'
import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Json } from '~/core/json'
import { HttpError, originOf, send } from './http'
import type { StoredObject } from './ObjectStore'
import { decodePath } from './StaticFiles'
import type { World } from './world'

/** A GET request that a feature answers. */
export interface FileCall {
  /** What follows the path that the feature has named. */
  readonly name: string
  readonly query: URLSearchParams
  readonly world: World
  /** The address that the client has reached, with a "/" at its end. */
  readonly origin: string
}
/** Makes a file when it is asked for; null when there is no file of this name. */
export type FileMaker = (call: FileCall) => StoredObject | null | Promise<StoredObject | null>

const file = (type: string, text: string): StoredObject => ({ type, bytes: Buffer.from(text) })
export const svg = (text: string | null) => (text === null ? null : file('image/svg+xml', text))
export const html = (text: string) => file('text/html; charset=utf-8', text)
export const json = (value: Json) => file('application/json', JSON.stringify(value))
export const plain = (text: string) => file('text/plain; charset=utf-8', text)

/** Serves a file that takes some time to make and is the same for everybody. The first request makes it. */
export function madeOnce(type: string, make: () => Promise<Uint8Array>): FileMaker {
  let made: Promise<Uint8Array> | null = null
  return async () => {
    made ??= make().catch((error) => {
      made = null
      throw error
    })
    return { type, bytes: await made }
  }
}

/** Serves all files that don't belong to the built app: pages, pictures, uploads, look-ups. */
export class Files {
  readonly #makers = new Map<string, FileMaker>()

  constructor(private readonly world: World) {}

  add(path: string, maker: FileMaker) {
    if (this.#makers.has(path)) throw new Error(`Two features give the file ${path}`)
    this.#makers.set(path, maker)
  }

  /** Answers the request; false when no feature serves its path. */
  async serve(
    request: IncomingMessage,
    response: ServerResponse,
    { pathname, searchParams }: URL,
  ): Promise<boolean> {
    const path = decodePath(pathname).slice(1)
    const upload = path.startsWith('cdn/') ? this.world.objects.get(withoutSize(path.slice(4))) : null
    if (upload) {
      sendFile(request, response, upload, FOREVER)
      return true
    }
    const folder = this.#folderOf(path)
    const maker = this.#makers.get(folder)
    if (!maker) {
      if (/^(?:cdn|web|map)\//.test(path)) throw new HttpError(404, 'No such file')
      return false
    }
    const name = withoutSize(path.slice(folder.length))
    const made = await maker({ name, query: searchParams, world: this.world, origin: originOf(request) })
    if (!made) throw new HttpError(404, 'No such file')
    sendFile(request, response, made, /^(?:image|audio|video)\//.test(made.type) ? AN_HOUR : 'no-cache')
    return true
  }

  /**
   * The path itself, when a feature has named it, or the nearest folder above that a feature has named; "" without one.
   */
  #folderOf(path: string): string {
    let folder = path
    while (folder !== '' && !this.#makers.has(folder)) {
      folder = folder.slice(0, folder.lastIndexOf('/', folder.length - 2) + 1)
    }
    return folder
  }
}

const FOREVER = 'public, max-age=31536000, immutable'
const AN_HOUR = 'public, max-age=3600'

/** Takes the size from the end of a picture's path: "!350" asks for a smaller copy, which the service doesn't have. */
const withoutSize = (path: string) => path.replace(/!\d+$/, '')

/** The tags of the files in memory: players ask for a film piece by piece. */
const tags = new WeakMap<Uint8Array, string>()

/** Names the content. Browsers keep the pieces of a film only with such a tag. */
function tagOf(bytes: Uint8Array): string {
  const tag = tags.get(bytes) ?? `"${createHash('sha1').update(bytes).digest('base64url')}"`
  tags.set(bytes, tag)
  return tag
}

function sendFile(
  request: IncomingMessage,
  response: ServerResponse,
  { type, bytes }: StoredObject,
  cacheControl: string,
) {
  const etag = tagOf(bytes)
  const headers: Record<string, string> = {
    'accept-ranges': 'bytes',
    'cache-control': cacheControl,
    etag,
  }
  if (!type.startsWith('text/html')) {
    // Uploads come from strangers, and pictures may hold markup: nothing in them may run under the app's address.
    headers['content-security-policy'] = "default-src 'none'; style-src 'unsafe-inline'; sandbox"
  }
  const { range: wanted = '', 'if-range': ofTag = etag, 'if-none-match': known } = request.headers
  if (known === etag) {
    response.writeHead(304, headers)
    return response.end()
  }
  // Players ask for parts of a sound or film. A part of another file than theirs would spoil what they have.
  const [, first = '', last = ''] = (ofTag === etag && /^bytes=(\d*)-(\d*)$/.exec(wanted)) || []
  if (first === '' && last === '') return send(response, 200, type, bytes, headers)
  const start = first === '' ? Math.max(0, bytes.length - Number(last)) : Number(first)
  const end = first === '' || last === '' ? bytes.length - 1 : Math.min(Number(last), bytes.length - 1)
  if (start > end) {
    return send(response, 416, 'text/plain', '', { 'content-range': `bytes */${bytes.length}` })
  }
  const range = `bytes ${start}-${end}/${bytes.length}`
  send(response, 206, type, bytes.subarray(start, end + 1), { ...headers, 'content-range': range })
}
