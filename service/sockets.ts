import type { Server } from 'node:http'
import { type WebSocket, WebSocketServer } from 'ws'
import type { SocketCall } from './feature'
import type { World } from './world'

const FRAME_LIMIT = 20 * 1024 * 1024

type SocketHandler = (socket: WebSocket, call: SocketCall) => void

/** Takes all WebSocket connections, and hands each to the feature that has its path. */
export class Sockets {
  readonly #handlers = new Map<string, SocketHandler>()
  readonly #server = new WebSocketServer({ noServer: true, maxPayload: FRAME_LIMIT })

  constructor(server: Server, world: World) {
    server.on('upgrade', (request, socket, head) => {
      socket.on('error', () => {})
      const [path = '', query = ''] = (request.url ?? '').split('?')
      const handler = this.#handlers.get(path)
      if (!handler) return socket.destroy()
      this.#server.handleUpgrade(request, socket, head, (opened) =>
        handler(opened, { world, query: new URLSearchParams(query) }),
      )
    })
  }

  add(path: string, handler: SocketHandler) {
    if (this.#handlers.has(path)) throw new Error(`Two features take the sockets of ${path}`)
    this.#handlers.set(path, handler)
  }

  /** Ends all connections; the server can't close before. */
  close() {
    for (const socket of this.#server.clients) socket.terminate()
  }
}
