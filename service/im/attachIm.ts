import type { Server } from 'node:http'
import { WebSocketServer } from 'ws'
import { IM_PATH } from '~/platform/browser/im/protocol'
import type { ServiceSession, World } from '../world'
import { Chatter } from './Chatter'
import { ImService } from './ImService'
import { ImWindow } from './ImWindow'

const FILE_LIMIT = 20 * 1024 * 1024
const CHECK_EVERY = 30_000

/**
 * Adds the messaging service to the local service: the windows' WebSockets, and `world.im` for features.
 * Gives the function that ends it; the server cannot close before.
 */
export function attachIm(server: Server, world: World): () => void {
  const chatter = new Chatter(world)
  const service = new ImService(world, (from, to, content) => chatter.hear(from, to, content))
  world.im = service
  const sockets = new WebSocketServer({ noServer: true, maxPayload: FILE_LIMIT })

  server.on('upgrade', (request, socket, head) => {
    if (request.url?.split('?')[0] !== IM_PATH) {
      if (server.listenerCount('upgrade') === 1) socket.destroy()
      return
    }
    sockets.handleUpgrade(request, socket, head, (opened) => serve(service, new ImWindow(opened)))
  })
  const checks = setInterval(() => service.checkWindows(), CHECK_EVERY)
  checks.unref()
  return () => {
    clearInterval(checks)
    chatter.stop()
    for (const socket of sockets.clients) socket.terminate()
  }
}

function serve(service: ImService, window: ImWindow): void {
  let session: ServiceSession | null = null
  let file: { uid: string; extension: string } | null = null

  function hear(frame: Record<string, unknown>) {
    if (frame.type === 'hello') session ??= service.enter(window, textOf(frame.token))
    else if (frame.type === 'ping') window.send({ type: 'pong' })
    else if (!session) window.close()
    else if (frame.type === 'send') {
      window.send({ type: 'sent', ...service.accept(session.userId, frame.message) })
    } else if (frame.type === 'got') service.confirm(session.userId, frame.uids)
    else if (frame.type === 'file') file = { uid: textOf(frame.uid), extension: textOf(frame.extension) }
  }

  window.listen(hear, (bytes) => {
    if (!session || !file) return window.close()
    const { uid, extension } = file
    file = null
    window.send({ type: 'stored', uid, key: service.store(session.userId, extension, bytes) })
  })
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')
