import type { IncomingMessage, ServerResponse } from 'node:http'
import { setTimeout as sleep } from 'node:timers/promises'
import { isJsonMap, type Json, type JsonMap } from '~/core/json'
import { CODE, type OpenCall, Refusal, refuse } from './call'
import { type Envelope, type RequestCipher, readSignText } from './envelope'
import { type Faults, refusalOf, sendBroken } from './Faults'
import type { FeatureParts, Handler } from './feature'
import { HttpError, originOf, readBody, readForm, send } from './http'
import type { World } from './world'

const BODY_LIMIT = 8 * 1024 * 1024
const FORM_LIMIT = 64 * 1024 * 1024
const KEPT_ANSWERS = 200

type Endpoint = NonNullable<FeatureParts['endpoints']>[string]

interface Unwrapped {
  /** The request's id, the same when a browser sends the request again by itself; null for an unsealed request. */
  readonly id: string | null
  readonly cipher: RequestCipher | null
  readonly common: ReadonlyMap<string, string>
  readonly body: JsonMap
  readonly files: ReadonlyMap<string, File>
}

/** The HTTP API: unwraps a request, finds its endpoint, checks the login and wraps the answer. */
export class Api {
  readonly #endpoints = new Map<string, Endpoint>()
  readonly #unknownPaths = new Set<string>()
  readonly #lastAnswers = new Map<string, Promise<JsonMap>>()

  constructor(
    private readonly world: World,
    private readonly envelope: Envelope,
    private readonly faults: Faults,
    private readonly print: (line: string) => void,
  ) {}

  add(path: string, endpoint: Endpoint) {
    if (this.#endpoints.has(path)) throw new Error(`Two features answer ${path}`)
    this.#endpoints.set(path, endpoint)
  }

  get paths(): string[] {
    return [...this.#endpoints.keys()].sort()
  }

  async handle(request: IncomingMessage, response: ServerResponse, path: string) {
    const { id, cipher, ...call } = await this.#unwrap(request)
    const fault = this.faults.take(path)
    if (fault?.delay) await sleep(fault.delay)
    const answer = await this.#once(id, () =>
      this.#answer(() => {
        const refusal = refusalOf(fault)
        if (refusal) throw refusal
        return this.#run({ ...call, path, origin: originOf(request) })
      }),
    )
    const text = JSON.stringify(answer)
    // A broken answer is sent after the work is done: what was bought is paid for.
    if (sendBroken(fault, response, text, cipher)) return
    send(response, 200, cipher ? 'text/plain' : 'application/json', cipher?.encrypt(text) ?? text)
  }

  async #unwrap(request: IncomingMessage): Promise<Unwrapped> {
    const { 'x-tid': tid, 'x-arg': sealedKey, 'x-inf': signText = '' } = request.headers
    const type = request.headers['content-type'] ?? ''
    const isForm = type.startsWith('multipart/form-data')
    const bytes = await readBody(request, isForm ? FORM_LIMIT : BODY_LIMIT)
    const cipher = typeof sealedKey === 'string' ? this.envelope.open(sealedKey) : null
    if (sealedKey !== undefined && !cipher) {
      throw new HttpError(
        400,
        '"x-arg" was not sealed with the key of /config.json (a new one at each start)',
      )
    }
    // The sealed key belongs to the id, or whoever learnt the id could read somebody else's answer.
    const id = tid && cipher ? `${tid} ${sealedKey}` : null
    try {
      const common = readSignText(cipher ? cipher.decrypt(String(signText)) : String(signText))
      if (isForm) return { id, cipher, common, ...splitForm(await readForm(bytes, type)) }
      const text = bytes.toString()
      let body: unknown = text.trim() === '' ? {} : JSON.parse(text)
      if (cipher && isJsonMap(body) && typeof body.data === 'string')
        body = JSON.parse(cipher.decrypt(body.data))
      return { id, cipher, common, body: isJsonMap(body) ? body : {}, files: new Map() }
    } catch (error) {
      throw error instanceof HttpError ? error : new HttpError(400, 'The request cannot be read')
    }
  }

  /**
   * Answers each request once, which makes all of them idempotent. Browsers repeat a request when its connection ends
   * without an answer; the repetition gets the answer of the first, and isn't refused as done already.
   */
  #once(id: string | null, answer: () => Promise<JsonMap>): Promise<JsonMap> {
    const first = id !== null && this.#lastAnswers.get(id)
    if (first) return first
    const own = answer()
    if (id !== null) {
      this.#lastAnswers.set(id, own)
      const [oldest = ''] = this.#lastAnswers.keys()
      if (this.#lastAnswers.size > KEPT_ANSWERS) this.#lastAnswers.delete(oldest)
    }
    return own
  }

  async #answer(run: () => Json | undefined | Promise<Json | undefined>): Promise<JsonMap> {
    try {
      const data = await run()
      return { code: CODE.ok, data: data ?? null, message: null, errorData: null }
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      return { code: error.code, data: null, message: error.message, errorData: error.errorData }
    }
  }

  #run(
    request: Pick<OpenCall, 'path' | 'common' | 'body' | 'files' | 'origin'>,
  ): Json | undefined | Promise<Json | undefined> {
    const { world } = this
    const endpoint = this.#endpoints.get(request.path)
    if (!endpoint) {
      if (!this.#unknownPaths.has(request.path) && this.#unknownPaths.size < 1000) {
        this.#unknownPaths.add(request.path)
        this.print(`No endpoint ${JSON.stringify(request.path)}`)
      }
      throw refuse(CODE.unknownPath, `本地服务还没有这个接口：${request.path}`)
    }
    const session = world.session(request.common.get('s') ?? '')
    const me = session && world.person(session.userId)
    if (typeof endpoint === 'object') return endpoint.open({ ...request, world, session, me })
    if (!session || !me) throw refuse(CODE.sessionExpired, '登录已过期，请重新登录')
    return (endpoint satisfies Handler)({ ...request, world, session, me })
  }
}

function splitForm(form: FormData): Pick<Unwrapped, 'body' | 'files'> {
  const body: JsonMap = {}
  const files = new Map<string, File>()
  for (const [name, value] of form) {
    if (typeof value === 'string') body[name] = value
    else files.set(name, value)
  }
  return { body, files }
}
