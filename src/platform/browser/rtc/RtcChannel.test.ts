import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import type { RtcEvent } from '../../rtc'
import type { ChannelFrame, PeerFrame } from './callFrames'
import { RtcChannel } from './RtcChannel'

let sockets: Socket[]
class Socket {
  static readonly OPEN = 1
  readyState = Socket.OPEN
  onmessage: ((event: { data: string }) => void) | null = null
  readonly send = vi.fn()
  readonly close = vi.fn()
  constructor(readonly address: string) {
    sockets.push(this)
  }
  hear(frame: ChannelFrame | PeerFrame): void {
    this.onmessage?.({ data: JSON.stringify(frame) })
  }
}

const connections = vi.fn<(made: Connection) => void>()
const searches = vi.fn()
const descriptions = vi.fn(async () => {})
class Connection {
  signalingState = 'stable'
  connectionState = 'new'
  constructor() {
    connections(this)
  }
  readonly setConfiguration = searches
  getTransceivers = () => []
  addTransceiver(): void {}
  readonly setLocalDescription = descriptions
  async setRemoteDescription() {}
  close(): void {
    this.signalingState = 'closed'
  }
}

let told: RtcEvent[]
let channel: RtcChannel
const enter = () =>
  new RtcChannel('http://service.test/ws/call?token=t', () => ({ microphone: null, picture: null }), {
    tell: (event) => told.push(event),
    receive: () => {},
  })
beforeEach(() => {
  sockets = []
  told = []
  connections.mockClear()
  searches.mockReset()
  descriptions.mockClear()
  vi.stubGlobal('WebSocket', Socket)
  vi.stubGlobal('RTCPeerConnection', Connection)
  vi.stubGlobal('MediaStream', class {})
  channel = enter()
})
afterEach(() => {
  channel.leave()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test.each<[string, (socket: Socket, time: number) => void]>([
  ['offers', (socket, time) => socket.hear({ type: 'offer', link: `link ${time}`, sdp: '' })],
  [
    'joins',
    (socket, time) => socket.hear({ type: 'joined', userId: 7, session: `app ${time}`, offers: true }),
  ],
])('whoever floods a call with %s has gone, before the browser makes no connections any more', (_, flood) => {
  const [socket] = sockets as [Socket]
  socket.hear({ type: 'joined', userId: 7, session: 'app', offers: false })
  for (let time = 0; time < 10; time++) flood(socket, time)
  expect(told).toEqual([])
  for (let time = 10; time < 600; time++) flood(socket, time)
  expect(connections).toHaveBeenCalledTimes(10)
  expect(told).toEqual([{ type: 'onUserOffline', uid: 7, dropped: false }])
})

test.each<[string, number, (time: number) => PeerFrame]>([
  ['talking', 5000, (time) => ({ type: 'camera', link: 'theirs', on: time % 2 === 0 })],
  ['saying nonsense', 1, () => ({ type: 'answer', link: 'theirs', sdp: { toString: 1 } }) as never],
  ['describing', 100, () => ({ type: 'answer', link: 'theirs', sdp: 'a=fmtp:96 x=1\r\n'.repeat(1000) })],
])('whoever never stops %s has gone, and is not heard any more', (_, times, frame) => {
  const [socket] = sockets as [Socket]
  socket.hear({ type: 'joined', userId: 7, session: 'app', offers: false })
  socket.hear({ type: 'offer', link: 'theirs', sdp: '' })
  for (let time = 0; time < times; time++) socket.hear(frame(time))
  expect(told.length).toBeLessThan(1000)
  expect(told.at(-1)).toEqual({ type: 'onUserOffline', uid: 7, dropped: false })
  expect(socket.close).toHaveBeenCalled()
})

test.each([
  ['hundreds of pictures', 'm=video 9 UDP/TLS/RTP/SAVPF 96', 700],
  ['a picture with thousands of rules', 'a=fmtp:96 x=1', 5000],
  ['rules for all codecs at once', 'a=rtcp-fb:* x', 100],
  ['hundreds of rules for one codec', 'a=rtcp-fb:96 x', 700],
])('whoever offers %s has gone, before the browser looks at them', (_, line, count) => {
  const [socket] = sockets as [Socket]
  socket.hear({ type: 'joined', userId: 7, session: 'app', offers: false })
  const offer = (link: string, lines: string[]) =>
    socket.hear({ type: 'offer', link, sdp: ['v=0', ...lines, ''].join('\r\n') })
  offer('usual', ['m=audio 9 UDP/TLS/RTP/SAVPF 111', 'm=video 9 UDP/TLS/RTP/SAVPF 96'])
  expect([connections.mock.calls.length, told]).toEqual([1, []])
  offer('endless', Array(count).fill(line))
  expect(connections).toHaveBeenCalledOnce()
  expect(told).toEqual([{ type: 'onUserOffline', uid: 7, dropped: false }])
})

test('both sides look for each other with the servers that the service names, newer ones after a break', () => {
  const [socket] = sockets as [Socket]
  expect(socket.address).toMatch(/^ws:\/\/service\.test\/ws\/call\?token=t&session=/)
  const old = [{ urls: 'turn:turn.test', username: 'u', credential: 'until noon' }]
  const fresh = [{ urls: 'turn:turn.test', username: 'u', credential: 'until one' }]
  const joins = (offers: boolean, session: string, servers: RTCIceServer[]) =>
    socket.hear({ type: 'joined', userId: 7, session, offers, servers })

  joins(true, 'app', old)
  expect(searches).toHaveBeenLastCalledWith({ iceServers: old })
  joins(true, 'app', fresh)
  expect(connections).toHaveBeenCalledOnce()
  expect(searches).toHaveBeenLastCalledWith({ iceServers: fresh })

  joins(false, 'another app', old)
  socket.hear({ type: 'offer', link: 'his', sdp: '' })
  expect(searches).toHaveBeenLastCalledWith({ iceServers: old })
  expect(connections).toHaveBeenCalledTimes(2)
})

test('servers that the browser refuses keep nobody from talking', async () => {
  const [socket] = sockets as [Socket]
  searches.mockImplementation(() => {
    throw new DOMException('A credential is missing', 'InvalidAccessError')
  })
  socket.hear({
    type: 'joined',
    userId: 7,
    session: 'app',
    offers: true,
    servers: [{ urls: 'turn:turn.test' }],
  })
  await soon(() => expect(descriptions).toHaveBeenCalled())
})

test('an offer that was lost with the line is made again, though the browser has the connection back', () => {
  const [socket] = sockets as [Socket]
  const joins = (states: Partial<Connection>) => {
    Object.assign(connections.mock.lastCall?.[0] ?? {}, states)
    socket.hear({ type: 'joined', userId: 7, session: 'app', offers: true })
    return descriptions.mock.calls.length
  }
  expect(joins({})).toBe(1)
  expect(joins({ connectionState: 'connected', signalingState: 'have-local-offer' })).toBe(2)
  expect(joins({ signalingState: 'stable' })).toBe(2)
})

test('a camera that was lost while the line was broken shows no still picture once the line is back', () => {
  const [socket] = sockets as [Socket]
  const joins = () => socket.hear({ type: 'joined', userId: 7, session: 'app', offers: true })
  joins()
  Object.assign(connections.mock.lastCall?.[0] ?? {}, { connectionState: 'connected' })
  joins()
  expect(socket.send).toHaveBeenLastCalledWith(expect.stringMatching(/"camera".*"on":false/))
})

test('a line that dies while the two hear each other is made anew before the service ends the call; a slow one stays', () => {
  channel.leave()
  vi.useFakeTimers()
  channel = enter()
  const { length } = sockets
  const socket = sockets.at(-1) ?? expect.fail()
  socket.hear({ type: 'joined', userId: 7, session: 'app', offers: false })
  for (let time = 0; time < 5; time++) {
    vi.advanceTimersByTime(10_000)
    expect(socket.send).toHaveBeenLastCalledWith('{"type":"ping"}')
    socket.hear({ type: 'pong' })
  }
  expect(sockets).toHaveLength(length)
  vi.advanceTimersByTime(12_000)
  expect(sockets).toHaveLength(length + 1)
})

test('a line that is too slow to open in three seconds still opens', () => {
  channel.leave()
  vi.useFakeTimers()
  channel = enter()
  const { length } = sockets
  vi.advanceTimersByTime(9000)
  expect(sockets).toHaveLength(length + 1)
})
