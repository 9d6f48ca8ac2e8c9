import type { WebSocket } from 'ws'
import type { ChannelFrame, PeerFrame } from '~/platform/browser/rtc/callFrames'
import type { SocketCall } from '../../feature'
import { perWorld, type World } from '../../world'
import { residentInCall } from './callMedia'
import { type OngoingCall, ongoingCalls, partiesOf } from './OngoingCalls'

const FRAME_LIMIT = 100_000

/** The app's session by its socket: a line that breaks and comes back keeps its session. */
const sessions = perWorld(() => new WeakMap<WebSocket, string>())

/**
 * Where the two apps of a call find each other for their own connection: `/ws/call?token=…&session=…` with the token
 * of the call's description. Each hears when the other has joined and left; everything else goes to the other as it
 * came. An app that falls silent has not left: its line may come back. The channel closes with the call.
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
  // The called person could otherwise watch the caller, who waits, and talk without a bill.
  if (user === call.receiver && call.acceptedAt === null) {
    socket.close(4404, 'Not accepted yet')
    return
  }
  const [other] = partiesOf(call).filter(({ id }) => id !== user.id)
  if (!other) return
  channel.get(user.id)?.close(4409, 'Joined again')
  channel.set(user.id, socket)
  sessions(world).set(socket, query.get('session') ?? '')

  const socketOfOther = channel.get(other.id)
  if (socketOfOther) {
    // The party that was there first makes the offer: its devices are open already.
    say(socketOfOther, joined(world, user.id, socket, true))
    say(socket, joined(world, other.id, socketOfOther, false))
  }
  meetResident(call)
  socket.on('pong', () => {
    if (call.acceptedAt !== null) call.lastSeen.set(user.id, world.now())
  })
  socket.ping()
  socket.on('message', (data, isBinary) => {
    const text = String(data)
    if (isBinary || text.length > FRAME_LIMIT || call.result) return socket.close(4400)
    const type = typeOf(text)
    if (type === 'ping') say(socket, { type: 'pong' })
    else if (type === 'leave') say(channel.get(other.id), { type: 'left', userId: user.id })
    else if (betweenApps.has(type)) channel.get(other.id)?.send(text)
  })
  socket.on('close', () => {
    if (channel.get(user.id) === socket) channel.delete(user.id)
  })
}

/** Joins the channel for a person who lives in the service: the user's own page plays them. */
export function meetResident(call: OngoingCall): void {
  const resident = partiesOf(call).find(({ phone }) => phone === null)
  if (!resident || call.acceptedAt === null) return
  for (const socket of call.channel.values()) {
    const looks = residentInCall(resident, call.isVideo)
    say(socket, { type: 'joined', userId: resident.id, session: 'resident', offers: true, resident: looks })
  }
}

const say = (to: WebSocket | undefined, frame: ChannelFrame) => to?.send(JSON.stringify(frame))

const joined = (world: World, userId: number, socket: WebSocket, offers: boolean): ChannelFrame => ({
  ...{ type: 'joined', userId, offers },
  session: sessions(world).get(socket) ?? '',
})

/** What one app may say to the other; only the service itself says anything else. */
const betweenApps = new Set<unknown>(['offer', 'answer', 'address', 'camera'] satisfies PeerFrame['type'][])

function typeOf(text: string): unknown {
  try {
    return JSON.parse(text)?.type
  } catch {
    return null
  }
}
