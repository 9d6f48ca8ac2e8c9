import { readdir } from 'node:fs/promises'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { fileURLToPath } from 'node:url'
import { Api } from './Api'
import { serveCdn } from './cdn'
import { Envelope } from './envelope'
import { Faults } from './Faults'
import { Feature } from './feature'
import { helpText } from './help'
import { HttpError, originOf, readBody, readForm, send } from './http'
import { attachIm } from './im/attachIm'
import { answerMap } from './map'
import { webPage } from './pages/webPage'
import { StaticFiles } from './StaticFiles'
import { World } from './world'

const UPLOAD_LIMIT = 66 * 1024 * 1024

export interface Service {
  /** With a "/" at the end. */
  readonly url: string
  readonly world: World
  /** Orders failures: `faults.next('user/app/findNews', { broken: 'lost' })`. */
  readonly faults: Faults
  close(): Promise<void>
}

/** Port 0 takes a free one. Rejects with EADDRINUSE when the port is taken. */
export async function startService({
  port = 8787,
  host = '127.0.0.1',
  quiet = false,
  world = new World(),
}: {
  port?: number
  host?: string
  quiet?: boolean
  world?: World
} = {}): Promise<Service> {
  const print = quiet ? () => {} : (line: string) => console.log(line)
  const envelope = new Envelope()
  const faults = new Faults()
  const app = new StaticFiles(fileURLToPath(new URL('../dist', import.meta.url)))
  const api = new Api(world, envelope, faults, print)
  for (const feature of await loadFeatures()) api.add(feature)

  async function route(request: IncomingMessage, response: ServerResponse) {
    const { pathname, searchParams } = readUrl(request)
    const reading = request.method === 'GET' || request.method === 'HEAD'
    // No cookie is ever read, so other origins (a second line, the development server) may ask too.
    response.setHeader('access-control-allow-origin', '*')
    if (request.method === 'OPTIONS') {
      return send(response, 204, 'text/plain', '', {
        'access-control-allow-methods': 'GET, HEAD, POST, PUT',
        'access-control-allow-headers': request.headers['access-control-request-headers'] ?? '*',
        'access-control-max-age': '600',
      })
    }

    const [, line, apiPath] = /^\/(line2\/)?api\/(.*)$/.exec(pathname) ?? []
    if (apiPath !== undefined) {
      if (faults.downLines.has(line ? 2 : 1)) return void request.destroy()
      return reading ? send(response, 200, 'text/plain') : api.handle(request, response, apiPath)
    }
    if (request.method === 'PUT') {
      world.objects.putSigned(pathname.slice(1), searchParams, await readBody(request, UPLOAD_LIMIT))
      return send(response, 200, 'text/plain')
    }
    if (request.method === 'POST' && /^\/bucket\/?$/.test(pathname)) {
      const body = await readBody(request, UPLOAD_LIMIT)
      await world.objects.postForm(await readForm(body, request.headers['content-type'] ?? ''))
      return send(response, 200, 'text/plain')
    }
    if (request.method === 'POST' && pathname === '/control') {
      faults.control(readJson(await readBody(request, 100_000)))
      return send(response, 200, 'text/plain')
    }
    if (!reading) throw new HttpError(405, 'Not a thing to change')

    if (pathname === '/config.json') {
      return send(
        response,
        200,
        'application/json',
        JSON.stringify({ rsaPublicKey: envelope.publicKeyPem }),
        {
          'cache-control': 'no-store',
        },
      )
    }
    if (pathname === '/help')
      return send(response, 200, 'text/plain; charset=utf-8', helpText(api.paths, originOf(request)))
    if (pathname.startsWith('/cdn/')) return serveCdn(world, request, response, pathname.slice(4))
    if (pathname.startsWith('/map/')) {
      const { type, body } = answerMap(pathname.slice(5), searchParams)
      return send(response, 200, type, body)
    }
    if (pathname.startsWith('/web/')) {
      return send(response, 200, 'text/html; charset=utf-8', webPage(pathname.slice(5)))
    }
    return app.serve(request, response, pathname)
  }

  const server = createServer((request, response) => {
    response.on('error', () => {})
    route(request, response).catch((error: unknown) => {
      const known = error instanceof HttpError
      if (!known && !request.destroyed) console.error(`${request.method} ${request.url}:`, error)
      if (response.headersSent) return response.destroy()
      send(
        response,
        known ? error.status : 500,
        'text/plain; charset=utf-8',
        known ? error.message : 'Failed',
        {
          connection: 'close',
        },
      )
    })
  })
  server.on('clientError', (_error, socket) => {
    if (socket.writable) socket.end('HTTP/1.1 400 Bad Request\r\nconnection: close\r\n\r\n')
    else socket.destroy()
  })

  const endIm = attachIm(server, world)

  await new Promise<void>((resolve, reject) => {
    server.once('error', reject)
    server.listen(port, host, () => resolve())
  })
  const address = server.address() as AddressInfo
  return {
    url: `http://${host === '0.0.0.0' ? '127.0.0.1' : host}:${address.port}/`,
    world,
    faults,
    close: () =>
      new Promise((resolve) => {
        endIm()
        server.close(() => resolve())
        server.closeAllConnections()
      }),
  }
}

function readUrl(request: IncomingMessage): URL {
  try {
    return new URL(`http://service${request.url?.startsWith('/') ? request.url : '/'}`)
  } catch {
    throw new HttpError(400, 'Not an address')
  }
}

function readJson(bytes: Buffer): unknown {
  try {
    return JSON.parse(bytes.toString())
  } catch {
    throw new HttpError(400, 'Not JSON')
  }
}

/** Every file in features/ that exports endpoints. */
async function loadFeatures(): Promise<Feature[]> {
  const folder = new URL('./features/', import.meta.url)
  const names = (await readdir(folder)).filter((name) => /^\w+\.ts$/.test(name)).sort()
  const features: Feature[] = []
  for (const name of names) {
    const exports = (await import(new URL(name, folder).href)) as Record<string, unknown>
    for (const value of Object.values(exports)) if (value instanceof Feature) features.push(value)
  }
  return features
}
