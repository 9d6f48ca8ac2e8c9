import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { fileURLToPath } from 'node:url'
import { Api } from './Api'
import { Envelope } from './envelope'
import { Faults } from './Faults'
import { loadFeatures } from './features'
import { Files } from './files'
import { helpOf, helpText } from './help'
import { HttpError, originOf, readBody, readForm, send } from './http'
import { attachIm } from './im/attachIm'
import { Orders } from './Orders'
import { StaticFiles } from './StaticFiles'
import { Sockets } from './sockets'
import { World } from './world'

const UPLOAD_LIMIT = 66 * 1024 * 1024

export interface Service {
  /** The service's address, with a "/" at the end. */
  readonly url: string
  readonly world: World
  /** Orders failures: `faults.next('user/app/findNews', { broken: 'lost' })`. */
  readonly faults: Faults
  /** The paths that the API answers. */
  readonly paths: readonly string[]
  close(): Promise<void>
}

/** Starts the service. Port 0 takes any free port. Rejects with EADDRINUSE when the port is taken. */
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
  const features = await loadFeatures()
  const envelope = new Envelope()
  const faults = new Faults()
  const app = new StaticFiles(fileURLToPath(new URL('../dist', import.meta.url)))
  const api = new Api(world, envelope, faults, quiet ? () => {} : console.log)
  const files = new Files(world)
  const orders = new Orders(world, faults.orders)

  async function route(request: IncomingMessage, response: ServerResponse) {
    const url = readUrl(request)
    const { pathname } = url
    const reading = request.method === 'GET' || request.method === 'HEAD'
    // No cookie is ever read, so pages of other origins (a second line, the development server) may ask too.
    response.setHeader('access-control-allow-origin', '*')
    // Every answer tells the service's time: a phone's own clock may be wrong.
    response.setHeader('date', new Date(world.now()).toUTCString())
    response.setHeader('access-control-expose-headers', 'date')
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
      world.objects.putSigned(pathname.slice(1), url.searchParams, await readBody(request, UPLOAD_LIMIT))
      return send(response, 200, 'text/plain')
    }
    if (request.method === 'POST' && /^\/bucket\/?$/.test(pathname)) {
      const body = await readBody(request, UPLOAD_LIMIT)
      await world.objects.postForm(await readForm(body, request.headers['content-type'] ?? ''))
      return send(response, 200, 'text/plain')
    }
    if (request.method === 'POST' && pathname === '/control') {
      orders.take(await readBody(request, 100_000))
      return send(response, 200, 'text/plain')
    }
    if (!reading) throw new HttpError(405, 'Not a thing to change')

    if (pathname === '/config.json') {
      const config = JSON.stringify({ rsaPublicKey: envelope.publicKeyPem })
      return send(response, 200, 'application/json', config, { 'cache-control': 'no-store' })
    }
    if (pathname === '/help') {
      const origin = originOf(request)
      const text = helpText(origin, [...helpOf(features, origin), faults.help(origin)], api.paths)
      return send(response, 200, 'text/plain; charset=utf-8', text)
    }
    return (await files.serve(request, response, url)) || app.serve(request, response, pathname)
  }

  const server = createServer((request, response) => {
    response.on('error', () => {})
    route(request, response).catch((error: unknown) => {
      const known = error instanceof HttpError
      if (!known && !response.destroyed) console.error(`${request.method} ${request.url}:`, error)
      if (response.headersSent) return response.destroy()
      const [status, text] = known ? [error.status, error.message] : [500, 'Failed']
      send(response, status, 'text/plain; charset=utf-8', text, { connection: 'close' })
    })
  })
  // Clients end idle connections, not the service: a connection that the service ends may just be taking the next
  // request, which would be lost. On a busy machine this does happen.
  server.keepAliveTimeout = 0
  server.on('clientError', (_error, socket) => {
    if (socket.writable) socket.end('HTTP/1.1 400 Bad Request\r\nconnection: close\r\n\r\n')
    else socket.destroy()
  })

  const sockets = new Sockets(server, world)
  const ends = [attachIm(sockets, world)]
  for (const { parts } of features) {
    for (const [path, endpoint] of Object.entries(parts.endpoints ?? {})) api.add(path, endpoint)
    for (const [path, maker] of Object.entries(parts.files ?? {})) files.add(path, maker)
    for (const [path, handler] of Object.entries(parts.sockets ?? {})) sockets.add(path, handler)
    for (const [field, order] of Object.entries(parts.orders ?? {})) orders.add(field, order)
    if (parts.start) ends.push(parts.start(world))
  }

  await new Promise<void>((resolve, reject) => {
    server.once('error', reject)
    server.listen(port, host, () => resolve())
  })
  const address = server.address() as AddressInfo
  return {
    url: `http://${host === '0.0.0.0' ? '127.0.0.1' : host}:${address.port}/`,
    world,
    faults,
    paths: api.paths,
    close: () =>
      new Promise((resolve) => {
        for (const end of ends) end()
        sockets.close()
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
