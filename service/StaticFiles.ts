import { createHash } from 'node:crypto'
import { readFile, stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { extname, join, normalize } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'
import { HttpError, send } from './http'
import { keptFile } from './keptFile'

const types: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
  '.wasm': 'application/wasm',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.gif': 'image/gif',
  '.ico': 'image/x-icon',
  '.mp3': 'audio/mpeg',
  '.wav': 'audio/wav',
  '.mp4': 'video/mp4',
  '.woff2': 'font/woff2',
}
const compressible = /^text|json|svg|wasm/

interface File {
  readonly modified: number
  readonly type: string
  readonly bytes: Buffer
  readonly hash: string
  readonly compressed: Map<string, Promise<Uint8Array>>
}

/** Serves the built app. A path that names no file is a page's, and gives index.html. */
export class StaticFiles {
  readonly #files = new Map<string, File>()

  constructor(private readonly folder: string) {}

  async serve(request: IncomingMessage, response: ServerResponse, pathname: string) {
    if (request.method !== 'GET' && request.method !== 'HEAD') throw new HttpError(405, 'Only GET and HEAD')
    let path = decodePath(pathname)
    let file = await this.#read(path)
    if (!file && extname(path) === '') {
      path = '/index.html'
      file = await this.#read(path)
      if (!file) throw new HttpError(404, 'The app has not been built yet: npm run build')
    }
    if (!file) throw new HttpError(404, 'No such file')

    const { type, hash } = file
    const etag = `"${hash}"`
    const headers: Record<string, string> = {
      etag,
      vary: 'accept-encoding',
      // Names in /js/ hold a hash of the content, so these files never change.
      'cache-control': path.startsWith('/js/')
        ? 'public, max-age=31536000, immutable'
        : path === '/index.html'
          ? 'no-cache'
          : 'public, max-age=600, stale-while-revalidate=86400',
    }
    if (request.headers['if-none-match'] === etag) {
      response.writeHead(304, headers)
      return response.end()
    }
    const accepted = String(request.headers['accept-encoding'] ?? '')
    const encoding = /\bbr\b/.test(accepted) ? 'br' : /\bgzip\b/.test(accepted) ? 'gzip' : null
    if (!encoding || !compressible.test(type) || file.bytes.length < 1000) {
      return send(response, 200, type, file.bytes, headers)
    }
    let compressed = file.compressed.get(encoding)
    if (!compressed) {
      // Compressing the whole app takes several seconds, so the result is kept for the next start of a service.
      compressed = keptFile(`compressed/${hash}.${encoding}`, () => compress(file.bytes, encoding))
      file.compressed.set(encoding, compressed)
    }
    send(response, 200, type, await compressed, { ...headers, 'content-encoding': encoding })
  }

  async #read(path: string): Promise<File | null> {
    const place = join(this.folder, path)
    try {
      const status = await stat(place)
      if (!status.isFile()) return null
      const modified = status.mtimeMs
      const known = this.#files.get(path)
      if (known?.modified === modified) return known
      const bytes = await readFile(place)
      const hash = createHash('sha1').update(bytes).digest('base64url')
      const file = { modified, type: typeOf(path, bytes), bytes, hash, compressed: new Map() }
      this.#files.set(path, file)
      return file
    } catch {
      return null
    }
  }
}

/**
 * A file's type by its extension. A picture may be a WebP whatever its name says: the build takes the smallest format.
 */
const typeOf = (path: string, bytes: Buffer): string =>
  bytes.toString('latin1', 8, 12) === 'WEBP'
    ? 'image/webp'
    : (types[extname(path).toLowerCase()] ?? 'application/octet-stream')

/** Decodes the path of a request. The result starts with "/" and holds no "..", whatever was asked for. */
export function decodePath(pathname: string): string {
  try {
    const path = decodeURIComponent(pathname)
    if (path.includes('\0') || path.includes('\\')) throw new Error()
    return normalize(`/${path}`)
  } catch {
    throw new HttpError(400, 'Not a path')
  }
}

const compress = (bytes: Buffer, encoding: 'br' | 'gzip') =>
  encoding === 'gzip'
    ? promisify(gzip)(bytes)
    : promisify(brotliCompress)(bytes, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } })
