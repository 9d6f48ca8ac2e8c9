import { isJsonMap, type JsonMap } from '~/core/json'
import type { FeatureParts } from './feature'
import { HttpError } from './http'
import type { World } from './world'

type Order = NonNullable<FeatureParts['orders']>[string]

/** Does what a tester asks for by POST /control; /help shows the bodies. */
export class Orders {
  readonly #byField: Map<string, Order>

  constructor(
    private readonly world: World,
    orders: Readonly<Record<string, Order>>,
  ) {
    this.#byField = new Map(Object.entries(orders))
  }

  add(field: string, order: Order) {
    if (this.#byField.has(field)) throw new Error(`Two features take the order "${field}"`)
    this.#byField.set(field, order)
  }

  take(body: Buffer) {
    const order = readMap(body)
    const field = Object.keys(order).find((name) => this.#byField.has(name))
    if (!field) throw new HttpError(400, `One of these is expected: ${[...this.#byField.keys()].join(', ')}`)
    this.#byField.get(field)?.(order, this.world)
  }
}

function readMap(body: Buffer): JsonMap {
  try {
    const order: unknown = JSON.parse(body.toString())
    if (isJsonMap(order)) return order
  } catch {}
  throw new HttpError(400, 'A JSON object is expected')
}
