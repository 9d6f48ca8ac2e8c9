import type { WebSocket } from 'ws'
import type { Json, JsonMap } from '~/core/json'
import type { Call, OpenCall } from './call'
import type { FileMaker } from './files'
import type { World } from './world'

/**
 * What the service can do, one folder a feature. To add gifts, make `features/gifts/gifts.ts` with an export of
 * the same name; the start finds it, and no other file has to know:
 *
 *     export const gifts = feature({
 *       endpoints: {
 *         'social/gift/send': (call) => {
 *           const friend = friendOf(call, call.body.friendId)
 *           const { ledger, im } = call.world
 *           if (!ledger.pay(call.me.id, 10, '送礼物', friend.id)) throw refuse(1001, '金币不足')
 *           im.sendCustom({ from: call.me.id, to: friend.id, type: 'Gift', context: … })
 *           return SendGiftResult.write(SendGiftResult.make({ beans: ledger.coinsOf(call.me.id) }))
 *         },
 *       },
 *       files: { 'cdn/gifts/': ({ name }) => svg(drawGift(name)) },
 *       help: () => `Gifts cost what their picture says.`,
 *     })
 *
 * - An answer is written with the record that the app reads it with, so that the two can't differ.
 * - Whom one can meet, and how people stand to each other, is in people/. Coins move through `world.ledger` alone.
 * - State of the feature lives in `perWorld` (world.ts): each test has a world of its own.
 * - Messages and server events go out through `world.im`, whether the receiver is there or not.
 * - Whatever is made up comes from a `SeededRandom`, so that each start is like the last.
 * - A test starts the service with `testService` and calls it as a user's phone, which `phoneOf` gives; paths.test.ts
 *   names each path that the app calls and that nobody answers.
 * - Before a feature is there, /control raises its events and sends its messages: see /help.
 */
export interface FeatureParts {
  /** The answers of the API by path. What a handler returns is the answer's "data"; `throw refuse(…)` refuses. */
  readonly endpoints?: Readonly<Record<string, Handler | OpenHandler>>
  /** The answers to GET requests by path; a path with "/" at its end stands for all below it. Pages are below web/. */
  readonly files?: Readonly<Record<string, FileMaker>>
  /** WebSocket connections of the feature's own, by path: `/ws/…`. */
  readonly sockets?: Readonly<Record<string, (socket: WebSocket, call: SocketCall) => void>>
  /** Orders of a tester, by the field that tells them apart: `orders.coins` takes POST /control {"coins":5,…}. */
  readonly orders?: Readonly<Record<string, (order: JsonMap, world: World) => void>>
  /** What a tester should know, for /help. The function gets the service's address, with "/" at its end. */
  readonly help?: (url: string) => string
  /** Begins at the service's start what happens without a request. Gives a function that ends it. */
  readonly start?: (world: World) => () => void
}

type Answer = Json | undefined
export type Handler = (call: Call) => Answer | Promise<Answer>
type OpenHandler = { readonly open: (call: OpenCall) => Answer | Promise<Answer> }

export interface SocketCall {
  readonly world: World
  readonly query: URLSearchParams
}

export class Feature {
  constructor(readonly parts: FeatureParts) {}
}
export const feature = (parts: FeatureParts) => new Feature(parts)

/** Marks an endpoint that needs no login. */
export const open = (handler: OpenHandler['open']): OpenHandler => ({ open: handler })
