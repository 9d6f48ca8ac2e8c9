import type { WebSocket } from 'ws'
import type { SocketCall } from '../../feature'
import { ongoingCalls, partiesOf } from './OngoingCalls'

const FRAME_LIMIT = 100_000

/**
 * Where the two apps of a call find each other for their own connection: `/ws/call?token=…` with the token of
 * the call's description. Each hears `{"type":"joined","userId":…}` and `{"type":"left","userId":…}` of the
 * other; every further frame goes to the other as it came: offers, answers and addresses. "resident" marks
 * somebody who lives in the service, and sends neither sound nor picture. The channel closes with the call.
 */
export function joinChannel(socket: WebSocket, { world, query }: SocketCall): void {
  socket.on('error', () => socket.terminate())
  const found = ongoingCalls(world).byToken(query.get('token') ?? '')
  if (!found) {
    socket.close(4404, 'No such call')
    return
  }
  const { call, user } = found
  const { channel } = call
  channel.get(user.id)?.close(4409, 'Joined again')
  channel.set(user.id, socket)

  const send = (to: WebSocket | undefined, frame: object) => to?.send(JSON.stringify(frame))
  const other = partiesOf(call).find(({ id }) => id !== user.id)
  if (!other) return
  const isResident = other.phone === null
  if (channel.has(other.id) || isResident) {
    send(socket, { type: 'joined', userId: other.id, resident: isResident })
  }
  send(channel.get(other.id), { type: 'joined', userId: user.id, resident: false })
  socket.on('message', (data, isBinary) => {
    const text = String(data)
    if (isBinary || text.length > FRAME_LIMIT || call.result) return socket.close(4400)
    channel.get(other.id)?.send(text)
  })
  socket.on('close', () => {
    if (channel.get(user.id) !== socket) return
    channel.delete(user.id)
    send(channel.get(other.id), { type: 'left', userId: user.id })
  })
}
