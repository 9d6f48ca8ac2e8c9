import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import { HttpError } from './http'

export interface StoredObject {
  readonly type: string
  readonly bytes: Uint8Array
}

const OBJECT_LIMIT = 64 * 1024 * 1024
const TOTAL_LIMIT = 512 * 1024 * 1024
const VALID_MS = 10 * 60_000

/**
 * The types of files that can be uploaded. Only media: the app's own address serves the files of strangers, so no file
 * may be one that a browser runs.
 */
const types: Readonly<Record<string, string>> = {
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  gif: 'image/gif',
  webp: 'image/webp',
  mp4: 'video/mp4',
  mov: 'video/quicktime',
  webm: 'video/webm',
  wav: 'audio/wav',
  mp3: 'audio/mpeg',
  m4a: 'audio/mp4',
  aac: 'audio/aac',
  ogg: 'audio/ogg',
}

/**
 * The bucket. Uploads need a signature made here: a policy form that is good for all files of one user,
 * or an address that is good for one file.
 */
export class ObjectStore {
  readonly #objects = new Map<string, StoredObject>()
  readonly #secret = randomBytes(32)
  #size = 0

  constructor(private readonly now: () => number) {}

  get(key: string): StoredObject | null {
    return this.#objects.get(key) ?? null
  }

  /** Gives the user's file; null for another user's file, which nobody may show as their own. */
  ownOf(userId: number, key: string): StoredObject | null {
    return ownerOf(key) === userId ? this.get(key) : null
  }

  /** The credential of "user/app/ossSign". */
  signForm(userId: number) {
    const policy = Buffer.from(
      JSON.stringify({
        expiration: new Date(this.now() + VALID_MS).toISOString(),
        conditions: [
          ['content-length-range', 0, OBJECT_LIMIT],
          ['eq', '$user', userId],
        ],
      }),
    ).toString('base64')
    return {
      policy,
      x_oss_signature_version: 'OSS4-HMAC-SHA256',
      x_oss_credential: `local/${userId}`,
      x_oss_date: new Date(this.now()).toISOString().replace(/[-:]|\.\d+/g, ''),
      signature: this.#sign(policy),
      security_token: 'local',
    }
  }

  async postForm(form: FormData) {
    const policy = String(form.get('policy') ?? '')
    this.#verify(policy, String(form.get('x-oss-signature') ?? ''))
    const { expiration, conditions } = JSON.parse(Buffer.from(policy, 'base64').toString())
    this.#checkTime(Date.parse(expiration))
    const file = form.get('file')
    if (!(file instanceof File)) throw new HttpError(400, 'The field "file" is missing')
    this.#put(
      String(form.get('key') ?? ''),
      Number(conditions[1][2]),
      new Uint8Array(await file.arrayBuffer()),
    )
  }

  /** The path and query that "user/app/ossSignUrl" gives; the path is the object's key. */
  signPut(userId: number, key: string): { path: string; contentType: string } {
    checkKey(key, userId)
    const expires = this.now() + VALID_MS
    const query = new URLSearchParams({
      user: String(userId),
      expires: String(expires),
      signature: this.#sign(`${key} ${userId} ${expires}`),
    })
    return { path: `${key}?${query}`, contentType: typeOfKey(key) }
  }

  putSigned(key: string, query: URLSearchParams, bytes: Uint8Array) {
    const user = query.get('user') ?? ''
    const expires = query.get('expires') ?? ''
    this.#verify(`${key} ${user} ${expires}`, query.get('signature') ?? '')
    this.#checkTime(Number(expires))
    this.#put(key, Number(user), bytes)
  }

  #put(key: string, userId: number, bytes: Uint8Array) {
    checkKey(key, userId)
    if (bytes.length > OBJECT_LIMIT) throw new HttpError(413, 'The file is too large')
    const stored = this.get(key)
    // A picture that has been reviewed doesn't become another one.
    if (stored && Buffer.compare(stored.bytes, bytes) !== 0) {
      throw new HttpError(409, 'Another file has this name')
    }
    this.#remove(key)
    this.#objects.set(key, { type: typeOfKey(key), bytes })
    this.#size += bytes.length
    for (const oldest of this.#objects.keys()) {
      if (this.#size <= TOTAL_LIMIT) break
      this.#remove(oldest)
    }
  }

  #remove(key: string) {
    this.#size -= this.#objects.get(key)?.bytes.length ?? 0
    this.#objects.delete(key)
  }

  #sign(text: string): string {
    return createHmac('sha256', this.#secret).update(text).digest('hex')
  }

  #verify(text: string, signature: string) {
    const wanted = Buffer.from(this.#sign(text))
    const given = Buffer.from(signature)
    if (given.length !== wanted.length || !timingSafeEqual(given, wanted)) {
      throw new HttpError(403, 'The signature does not match')
    }
  }

  #checkTime(expires: number) {
    if (!(expires > this.now())) throw new HttpError(403, 'The signature has expired')
  }
}

/**
 * Reads the owner's id from a key such as `user/head/1024/` with 16 letters or digits and perhaps an extension behind.
 */
const ownerOf = (key: string) =>
  Number(/^(?:user|social)\/[a-z]+\/(\d+)\/[A-Za-z0-9]{16}(?:\.[A-Za-z0-9]{1,8})?$/.exec(key)?.[1])

function checkKey(key: string, userId: number) {
  if (ownerOf(key) !== userId) throw new HttpError(403, 'Not a key of this user')
}

const typeOfKey = (key: string) =>
  types[/\.(\w+)$/.exec(key)?.[1]?.toLowerCase() ?? ''] ?? 'application/octet-stream'
