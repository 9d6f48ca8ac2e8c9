import { isJsonMap } from '~/core/json'
import { KeyValueStore, readStoredSessionId, readStoredUserId } from '~/core/KeyValueStore'
import { isTrustedOrigin } from '~/core/trustedOrigins'
import { buildCommonParams } from '~/net/commonParameters'
import { log } from '~/platform/log'
import { type H5Action, parseH5Action } from './H5Action'

const PROMPT_PREFIX = '__mirvane_bridge__:'

type Handler = (args: readonly unknown[]) => unknown

export interface BridgeReply {
  readonly ok: boolean
  readonly data?: unknown
  readonly error?: string
}

/** The answers for pages of untrusted origins, which tell nothing. */
const withheld: ReadonlyMap<unknown, Handler> = new Map<string, Handler>([
  ['getSessionId', () => ''],
  ['getUserId', () => '0'],
  ['getRoomId', () => ''],
  ['getMobileDeviceInfo', () => '{}'],
  ['perFormAppAction', () => ({ ok: false, error: 'not allowed' })],
])

/** Answers the calls of the web pages in a frame. The origin of the page is checked at each call. */
export class JsBridge {
  readonly #handlers: ReadonlyMap<unknown, Handler>

  constructor(onAction: (action: H5Action) => void) {
    this.#handlers = new Map<string, Handler>([
      ['__ping__', () => 'pong'],
      ['getSessionId', () => readStoredSessionId() ?? ''],
      ['getUserId', () => String(readStoredUserId() ?? 0)],
      ['getRoomId', () => ''],
      // "android" on HarmonyOS, too, since the pages know no other name.
      ['getPlatform', () => 'android'],
      [
        'getMobileDeviceInfo',
        () => (KeyValueStore.current.isOpen ? JSON.stringify(buildCommonParams()) : '{}'),
      ],
      ['perFormAppAction', ([payload]) => performAction(payload, onAction)],
    ])
  }

  /** Answers a call. `origin` must come from the browser, never from the page's own message. */
  answer(origin: string, name: unknown, args: readonly unknown[]): BridgeReply {
    const handler = (isTrustedOrigin(origin) ? this.#handlers : withheld).get(name)
    if (!handler) return { ok: false, error: `no handler: ${name}` }
    try {
      return { ok: true, data: handler(args) }
    } catch (error) {
      log.error(`handler "${name}" threw: `, error)
      return { ok: false, error: String(error) }
    }
  }

  /**
   * Answers a call that a page makes through `prompt`, which gives the answer at once. This older way is for pages of
   * the app's own origin. Null when the text isn't a call.
   */
  handlePrompt(origin: string, message: unknown): string | null {
    if (typeof message !== 'string' || !message.startsWith(PROMPT_PREFIX)) return null
    return JSON.stringify(this.#answerText(origin, message.slice(PROMPT_PREFIX.length)))
  }

  #answerText(origin: string, text: string): BridgeReply {
    try {
      const call: unknown = JSON.parse(text)
      if (!isJsonMap(call)) return { ok: false, error: 'bad payload' }
      const { handler = null, args } = call
      if (handler !== null && typeof handler !== 'string') throw new TypeError('"handler" is not a text')
      if (args && !Array.isArray(args)) throw new TypeError('"args" is not a list')
      return this.answer(origin, handler, (args as unknown[] | null | undefined) ?? [])
    } catch (error) {
      return { ok: false, error: `parse error: ${error}` }
    }
  }
}

/** Starts an action. The page is told that its request has arrived, not what becomes of it. */
function performAction(payload: unknown, onAction: (action: H5Action) => void): object {
  try {
    const action = parseH5Action(payload)
    if (action) onAction(action)
    return { ok: true }
  } catch (error) {
    log.error('perFormAppAction error: ', error)
    return { ok: false, error: String(error) }
  }
}
