import { EventEmitter } from 'node:events'
import { vi } from 'vitest'
import type { WebSocket } from 'ws'
import type { World } from '../../world'
import { joinChannel } from './callChannel'
import type { OngoingCall } from './OngoingCalls'

/** The line of an app to a call's channel. It answers pings, as every browser does by itself, until it is dead. */
class TestLine extends EventEmitter {
  isDead = false
  readonly send = vi.fn<(frame: string) => void>()
  readonly close = () => this.emit('close')
  readonly ping = () => this.isDead || this.emit('pong')
}

/** Lets a user's app join a call. */
export function joinCall(world: World, call: OngoingCall, userId: number): TestLine {
  const line = new TestLine()
  const query = new URLSearchParams({ token: call.tokens.get(userId) ?? '' })
  joinChannel(line as unknown as WebSocket, { world, query })
  return line
}
