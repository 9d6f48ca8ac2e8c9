import { readdir } from 'node:fs/promises'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { Api } from './Api'
import { Envelope } from './envelope'
import { Feature } from './feature'
import { HttpError, send } from './http'
import { World } from './world'

export interface Service {
  /** With a "/" at the end. */
  readonly url: string
  readonly world: World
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
  const api = new Api(world, envelope, print)
  for (const feature of await loadFeatures()) api.add(feature)

  async function route(request: IncomingMessage, response: ServerResponse) {
    const { pathname } = readUrl(request)
    // No cookie is ever read, so other origins (a second line, the development server) may ask too.
    response.setHeader('access-control-allow-origin', '*')
    if (request.method === 'OPTIONS') {
      return send(response, 204, 'text/plain', '', {
        'access-control-allow-methods': 'GET, HEAD, POST, PUT',
        'access-control-allow-headers': request.headers['access-control-request-headers'] ?? '*',
        'access-control-max-age': '600',
      })
    }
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
    const apiPath = /^\/(?:line2\/)?api\/(.*)$/.exec(pathname)?.[1]
    if (apiPath !== undefined) {
      if (request.method === 'HEAD' || request.method === 'GET') return send(response, 200, 'text/plain')
      return api.handle(request, response, apiPath)
    }
    throw new HttpError(404, 'Nothing here')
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

  await new Promise<void>((resolve, reject) => {
    server.once('error', reject)
    server.listen(port, host, () => resolve())
  })
  const address = server.address() as AddressInfo
  return {
    url: `http://${host === '0.0.0.0' ? '127.0.0.1' : host}:${address.port}/`,
    world,
    close: () =>
      new Promise((resolve) => {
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
