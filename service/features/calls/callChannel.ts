import type { WebSocket } from 'ws'
import type { ChannelFrame, PeerFrame } from '~/platform/browser/rtc/callFrames'
import type { SocketCall } from '../../feature'
import { perWorld, type World } from '../../world'
import { residentInCall } from './callMedia'
import { type OngoingCall, ongoingCalls, partiesOf } from './OngoingCalls'

const FRAME_LIMIT = 100_000

/** Which app somebody is in the channel with, by socket: a line that breaks and comes back keeps its session. */
const sessions = perWorld(() => new WeakMap<WebSocket, string>())

/**
 * Where the two apps of a call find each other for their own connection: `/ws/call?token=…&session=…` with the token
 * of the call's description. Who has opened the line hears who is there already, so that he can prepare; with "join"
 * he enters. From then on each hears when the other joins and leaves, and everything else goes to the other as it
 * came. Who just falls silent has not left: his line may come back. The channel closes with the call.
 */
export function openChannel(socket: WebSocket, { world, query }: SocketCall): void {
  socket.on('error', () => socket.terminate())
  const found = ongoingCalls(world).byToken(query.get('token') ?? '')
  if (!found) {
    socket.close(4404, 'No such call')
    return
  }
  const { call, user } = found
  const { channel } = call
  const [other] = partiesOf(call).filter(({ id }) => id !== user.id)
  if (!other) return
  sessions(world).set(socket, query.get('session') ?? '')

  let met: WebSocket | undefined
  const meet = () => {
    const theirs = channel.get(other.id)
    if (theirs && theirs !== met) say(socket, joined(world, other.id, theirs, true))
    met = theirs
  }
  const join = () => {
    const before = channel.get(user.id)
    if (before === socket) return
    before?.close(4409, 'Joined again')
    channel.set(user.id, socket)
    meet()
    say(channel.get(other.id), joined(world, user.id, socket, false))
    meetResident(call)
  }
  meet()
  socket.on('message', (data, isBinary) => {
    const text = String(data)
    if (isBinary || text.length > FRAME_LIMIT || call.result) return socket.close(4400)
    const type = typeOf(text)
    if (type === 'ping') say(socket, { type: 'pong' })
    else if (type === 'join') join()
    else if (channel.get(user.id) !== socket) return
    else if (type === 'leave') say(channel.get(other.id), { type: 'left', userId: user.id })
    else if (betweenApps.has(type)) channel.get(other.id)?.send(text)
  })
  socket.on('close', () => {
    if (channel.get(user.id) === socket) channel.delete(user.id)
  })
}

/** Whoever lives in the service is in the channel as soon as the call is accepted: the user's own page plays him. */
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

/** Nobody speaks to the other app in the service's name. */
const betweenApps = new Set<unknown>(['offer', 'answer', 'address', 'camera'] satisfies PeerFrame['type'][])

function typeOf(text: string): unknown {
  try {
    return JSON.parse(text)?.type
  } catch {
    return null
  }
}
