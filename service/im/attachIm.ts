import type { WebSocket } from 'ws'
import type { Sockets } from '../sockets'
import type { ServiceSession, World } from '../world'
import { ImService } from './ImService'
import { ImWindow } from './ImWindow'

const CHECK_EVERY = 30_000

/** Adds the messaging service: the windows' sockets, and `world.im` for features. Gives a function that ends it. */
export function attachIm(sockets: Sockets, world: World): () => void {
  const service = new ImService(world)
  world.im = service
  sockets.add('/ws/im', (socket) => serve(service, socket))
  const checks = setInterval(() => service.checkWindows(), CHECK_EVERY)
  checks.unref()
  return () => clearInterval(checks)
}

function serve(service: ImService, socket: WebSocket): void {
  const window = new ImWindow(socket)
  let session: ServiceSession | null = null

  function hear(frame: Record<string, unknown>) {
    if (frame.type === 'hello') session ??= service.enter(window, textOf(frame.token))
    else if (frame.type === 'ping') window.send({ type: 'pong' })
    else if (!session) window.close()
    else if (frame.type === 'send') {
      window.send({ type: 'sent', ...service.accept(session.userId, frame.message) })
    } else if (frame.type === 'got') service.confirm(session.userId, frame.uids)
  }

  window.listen(hear)
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')
