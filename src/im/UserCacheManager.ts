import { parseDecimal, parseJsonMap } from '~/core/json'
import { openOrRecreate } from '~/core/KeyValueStore'
import { perUser } from '~/core/userScope'
import { ApiError } from '~/net/ApiError'
import { post } from '~/net/endpoint'
import { log } from '~/platform/log'
import type { Box } from '~/platform/Platform'
import { ChatUser, mergeChatUser } from './models/ChatUser'
import { myUserId } from './userIds'

// The request is quiet, since the user has not asked for it: a person who is gone would be reported at each start.
const requestUserInfo = post('social/friend/chat/userInfo', ChatUser, { quiet: true }).takes<ChatUserLookup>()
const MINUTE_MS = 60_000

type ChatUserLookup = { friendId: number } | { imFriendId: string }

/** Asks for a person by number, or for one of the service's own accounts by its name. */
export const chatUserLookupBody = (targetId: string): ChatUserLookup => {
  const friendId = parseDecimal(targetId)
  return friendId === null ? { imFriendId: targetId } : { friendId }
}

/**
 * The people with whom the logged-in user chats, under their number and their messaging id. They are kept on the device
 * in a box of this user's own.
 */
export class UserCacheManager {
  readonly #users = new Map<string, ChatUser>()
  readonly #requests = new Map<string, Promise<ChatUser>>()
  readonly #askedAt = new Map<string, number>()
  /** Those for whom the service has given no name, by its refusal or in its answer. */
  readonly #nameless = new Set<string>()
  #box: Box | null = null
  #opening: Promise<void> | null = null

  constructor(private readonly signal: AbortSignal) {}

  open(): Promise<void> {
    this.#opening ??= this.#openBox().catch((error) => log.error('打开用户缓存失败: ', error))
    return this.#opening
  }

  async #openBox(): Promise<void> {
    const userId = myUserId()
    if (!userId) return
    const name = `chat_user_cache_${userId}`
    const box = await openOrRecreate(name)
    if (this.signal.aborted) return
    this.#box = box
    let corrupted = 0
    for (const key of box.keys()) {
      try {
        const json = parseJsonMap(String(box.get(key)))
        const user = json && ChatUser.read(json)
        // Who had no picture may have one by now, and is asked for anew. People whom the service has described since the
        // start are newer than the stored ones.
        if (user?.headPic && !this.#users.has(key)) this.#users.set(key, user)
      } catch {
        corrupted++
      }
    }
    log(`UserCacheManager 持久化就绪: box=${name}, loaded=${this.#users.size}, corrupted=${corrupted}`)
  }

  lookup(key: string): ChatUser | null {
    return this.#users.get(key) ?? null
  }

  /** Whether the service has been asked who somebody is, and gives them no name. */
  isNameless(key: string): boolean {
    return this.#nameless.has(key) && !this.#users.get(key)?.nickname
  }

  /**
   * Somebody as the service describes them; until it has answered, as their own message does. Where it gives them no
   * name, they have none.
   */
  describe(targetId: string, card: ChatUser | null): ChatUser {
    const known = this.#users.get(targetId)
    if (known?.nickname) return known
    const unnamed = known ?? ChatUser.make({ userId: parseDecimal(targetId) ?? 0 })
    return this.isNameless(targetId) ? unnamed : (card ?? unnamed)
  }

  /** Keeps what the service tells of a person, unless that lacks their name or picture. */
  putUser(key: string, user: ChatUser): void {
    if (!user.nickname) this.#nameless.add(key)
    if (user.headPic) this.#put(key, user)
  }

  #put(key: string, user: ChatUser): void {
    if (!user.userId || !user.nickname || this.signal.aborted) return
    const cached = this.#users.get(key)
    this.#store(key, cached ? mergeChatUser(cached, user) : user)
  }

  updateIntimateLevel(key: string, intimateLevel: number): void {
    const cached = this.#users.get(key)
    if (cached && cached.intimateLevel !== intimateLevel) this.#store(key, { ...cached, intimateLevel })
  }

  /** The person of a conversation, cached or asked for once. After a failure only their number is known. */
  async fetchChatUserInfo(targetId: string): Promise<ChatUser> {
    await this.open()
    return this.#users.get(targetId) ?? this.#askOnce(targetId)
  }

  /**
   * Whether a new message gives its sender another name or picture than the service did. The sender may have changed
   * them, or only claim so. The service is asked about it at most once a minute.
   */
  isCalledOtherwise(targetId: string, card: ChatUser | null): boolean {
    const known = this.#users.get(targetId)
    const askedAt = this.#askedAt.get(targetId) ?? Number.NEGATIVE_INFINITY
    if (!known || !card || performance.now() - askedAt < MINUTE_MS) return false
    const { nickname, headPic } = card
    return (nickname !== '' && nickname !== known.nickname) || (headPic !== '' && headPic !== known.headPic)
  }

  /** Asks the service for a person, even when they are in the cache. */
  async refreshChatUserInfo(targetId: string): Promise<ChatUser> {
    await this.open()
    return this.#askOnce(targetId)
  }

  #askOnce(targetId: string): Promise<ChatUser> {
    const running = this.#requests.get(targetId)
    if (running) return running
    this.#askedAt.set(targetId, performance.now())
    const request = this.#ask(targetId).finally(() => this.#requests.delete(targetId))
    this.#requests.set(targetId, request)
    return request
  }

  /** Forgets people who could not be found, so that they are asked for again once the connection is back. */
  forgetFailures(): void {
    for (const [key, user] of this.#users) if (!user.nickname) this.#users.delete(key)
  }

  async #ask(targetId: string): Promise<ChatUser> {
    const userId = parseDecimal(targetId) ?? 0
    try {
      const answer = await requestUserInfo(chatUserLookupBody(targetId), { signal: this.signal })
      const user = { ...answer, userId: answer.userId || userId }
      this.putUser(targetId, user)
      // Asked for a person, the service tells all that it knows: this one has no picture.
      if (!user.headPic) this.#put(targetId, user)
      if (!this.#users.has(targetId) && !this.signal.aborted) this.#users.set(targetId, user)
      return this.#users.get(targetId) ?? user
    } catch (error) {
      if (!this.signal.aborted) log.error(`获取用户信息失败: targetId=${targetId}`, error)
      if (error instanceof ApiError) this.#nameless.add(targetId)
      const user = this.#users.get(targetId) ?? ChatUser.make({ userId })
      this.#users.set(targetId, user)
      return user
    }
  }

  #store(key: string, user: ChatUser): void {
    const text = JSON.stringify(ChatUser.write(user))
    for (const each of new Set([key, String(user.userId)])) {
      this.#users.set(each, user)
      this.#box?.put(each, text).catch((error) => log.error(`写入用户缓存失败: key=${each}`, error))
    }
  }
}

export const userCache = perUser((signal) => new UserCacheManager(signal))
