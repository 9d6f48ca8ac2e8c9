import { EventBus } from '~/core/EventBus'
import type { JsonMap } from '~/core/json'
import type { RecordType } from '~/core/record'
import { log } from '~/platform/log'
import { type ServerEventKind, serverEventKinds } from './serverEventKinds'

type Payloads = { readonly [Kind in ServerEventKind]?: RecordType<any> }
type Handlers<Known extends Payloads> = {
  readonly [Kind in keyof Known]?: (
    payload: Known[Kind] extends RecordType<infer T> ? T : never,
    /** The number of the account that has sent the event; null for one of the service's accounts without a number. */
    sender: number | null,
    /** When an event was sent that has waited for the user's phone; null for one that came at once. */
    waitsSince: number | null,
  ) => unknown
}

interface ServerEvent {
  readonly json: JsonMap
  readonly sender: number | null
  readonly waitsSince: number | null
}

const bus = new EventBus<Record<ServerEventKind, ServerEvent>>()

/**
 * The service's events that a feature knows, each with the record of its data:
 *
 *     export const callEvents = serverEvents({ NetCallAccept: NetCallAcceptBean })
 *     callEvents.listen({ NetCallAccept: ({ callId }) => … }, { signal })
 *
 * The record reads an event when it comes; one that it cannot read reaches nobody.
 */
export function serverEvents<const Known extends Payloads>(known: Known) {
  return {
    payloads: known,
    /**
     * Runs the handlers for their events until the signal aborts. When a handler fails, even later, the error is
     * logged.
     */
    listen(handlers: Handlers<Known>, { signal }: { signal: AbortSignal }): void {
      for (const kind of Object.keys(handlers) as (keyof Known & ServerEventKind)[]) {
        const handle = async ({ json, sender, waitsSince }: ServerEvent) =>
          handlers[kind]?.(known[kind]?.read(json), sender, waitsSince)
        const failed = (error: unknown) => log.error(`处理事件消息失败: ${kind} `, error)
        bus.subscribe(kind, (event) => void handle(event).catch(failed), { signal })
      }
    },
  }
}

const kinds: ReadonlySet<string> = new Set(serverEventKinds)

/** Passes an event to its handlers; false when the app doesn't know such an event. */
export function publishServerEvent(
  kind: string,
  json: JsonMap,
  sender: number | null = null,
  waitsSince: number | null = null,
): boolean {
  if (!kinds.has(kind)) return false
  bus.publish(kind as ServerEventKind, { json, sender, waitsSince })
  return true
}
