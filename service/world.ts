import { randomBytes } from 'node:crypto'
import type { ImContent } from '~/platform/im'
import { Ledger } from './Ledger'
import { ObjectStore } from './ObjectStore'
import type { Person } from './people/Person'
import { seedPeople } from './people/people'

export interface ServiceSession {
  readonly id: string
  readonly userId: number
  /** The credential for the messaging service; `renewImToken` replaces it. */
  imToken: string
}

/** The accounts behind the notice lists. The app reads their messages as commands. */
export type NoticeSender =
  'systemNoticeSender' | 'friendNoticeSender' | 'praiseNoticeSender' | 'commentNoticeSender'

/** For a message from before the service's start: its time, and an id by which each device stores it once. */
export interface Past {
  sentAt?: number
  uid?: string
}

export interface ChatLine extends Past {
  from: number
  to: number
  /** JSON text beside the content, in place of the sender's name and portrait. */
  extra?: string
  /** Yuan that the receiver earns by answering. */
  presentCash?: string
}

/**
 * The messaging service as features use it. Delivers now, or keeps the message until the receiver connects. Users are
 * known there by their id as text.
 */
export interface ImPort {
  isConnected(userId: number): boolean
  /** Sends a chat message; `content` may be the text of a text message. */
  send(message: ChatLine & { content: ImContent | string }): void
  /** Sends a chat message of one of the app's own types, such as "Gift"; `context` is its content. */
  sendCustom(message: ChatLine & { type: string; context: unknown }): void
  /** Sends an event that the app reacts to: `push(7, 'CommonToastMsg', { content: '…' })`. */
  push(userId: number, eventCode: string, context: Record<string, unknown>): void
  /** Sends a command of another kind: a full-screen animation, or texts with gaps that the app fills in. */
  command(userId: number, msgType: 'Animation' | 'Text', data: unknown): void
  /** Adds an entry to a notice list; `data` is what the list shows. */
  notice(userId: number, sender: NoticeSender, data: Record<string, unknown>, past?: Past): void
}

/** Stands in for the messaging service until there is one: nobody hears anything. */
const silence: ImPort = {
  isConnected: () => false,
  send() {},
  sendCustom() {},
  push() {},
  command() {},
  notice() {},
}

/** A message that a user's app has given to the messaging service. */
export interface UserMessage {
  readonly uid: string
  readonly from: number
  readonly to: number
  readonly content: ImContent
}

type WorldEvents = {
  /** A user has written to somebody. */
  messageSent: [message: Omit<UserMessage, 'uid'>]
  /** The service tells a user's app of something. */
  eventSent: [to: number, eventCode: string, context: Record<string, unknown>]
  /**
   * A session has ended, because the account logged in elsewhere, logged out or was banned: its connections must end.
   */
  sessionEnded: [session: ServiceSession, reason: 'replaced' | 'loggedOut']
}

/**
 * All that the service knows: people, sessions, money, files and the time. Everything is in memory, and gone with the
 * process.
 */
export class World {
  readonly people = new Map<number, Person>()
  readonly objects: ObjectStore
  readonly ledger: Ledger
  im: ImPort = silence
  /** Whether a user's message may be delivered. Messaging itself delivers all; the chat feature puts in its rule. */
  mayDeliver: (message: UserMessage) => boolean = () => true
  /** When the service has started, in ms since the epoch: whatever is told of the time before is made up. */
  readonly startedAt: number

  readonly #sessions = new Map<string, ServiceSession>()
  readonly #imTokens = new Map<string, ServiceSession>()
  readonly #listeners: { [Name in keyof WorldEvents]: Set<(...args: WorldEvents[Name]) => void> } = {
    messageSent: new Set(),
    eventSent: new Set(),
    sessionEnded: new Set(),
  }
  #nextId = 20_001

  constructor(
    /** Gives the time in ms since the epoch; tests bring a clock of their own. */
    readonly now: () => number = Date.now,
  ) {
    this.startedAt = now()
    this.objects = new ObjectStore(now)
    this.ledger = new Ledger(now)
    for (const person of seedPeople(this.startedAt)) this.people.set(person.id, person)
  }

  person(id: number): Person | null {
    return this.people.get(id) ?? null
  }

  /** The people who live in the service, without companions and users. */
  residents(): Person[] {
    return [...this.people.values()].filter(({ kind, phone }) => kind === 'human' && phone === null)
  }

  /**
   * Whether the person is online. A user whose app has stopped sending heartbeats still counts as online for the time
   * of two.
   */
  isOnline(person: Person): boolean {
    return person.online && (person.phone === null || this.now() - person.lastSeen < 130_000)
  }

  personByPhone(phone: string): Person | null {
    for (const person of this.people.values()) if (person.phone === phone) return person
    return null
  }

  addPerson(make: (id: number) => Person): Person {
    const person = make(this.#nextId++)
    this.people.set(person.id, person)
    return person
  }

  /** Opens the account's only session: a login ends the one before. */
  openSession(userId: number): ServiceSession {
    for (const session of this.#sessions.values()) {
      if (session.userId === userId) this.endSession(session, 'replaced')
    }
    const session = { id: secretText(), userId, imToken: secretText() }
    this.resume(session)
    return session
  }

  /** Goes on with a session, also with one of another run. */
  resume(session: ServiceSession): void {
    this.#sessions.set(session.id, session)
    this.#imTokens.set(session.imToken, session)
  }

  get sessions(): ServiceSession[] {
    return [...this.#sessions.values()]
  }

  endSession(session: ServiceSession, reason: WorldEvents['sessionEnded'][1] = 'loggedOut') {
    if (!this.#sessions.delete(session.id)) return
    this.#imTokens.delete(session.imToken)
    this.tell('sessionEnded', session, reason)
  }

  session(id: string): ServiceSession | null {
    return this.#sessions.get(id) ?? null
  }

  renewImToken(session: ServiceSession): string {
    this.#imTokens.delete(session.imToken)
    session.imToken = secretText()
    this.#imTokens.set(session.imToken, session)
    return session.imToken
  }

  /** The session of a token; null for an unknown or replaced token. */
  sessionByImToken(token: string): ServiceSession | null {
    return this.#imTokens.get(token) ?? null
  }

  on<Name extends keyof WorldEvents>(name: Name, listener: (...args: WorldEvents[Name]) => void): () => void {
    this.#listeners[name].add(listener)
    return () => this.#listeners[name].delete(listener)
  }

  tell<Name extends keyof WorldEvents>(name: Name, ...event: WorldEvents[Name]): void {
    for (const listener of this.#listeners[name]) listener(...event)
  }
}

/**
 * State that a feature keeps for as long as a world lives:
 * `const wallets = perWorld(() => new Map<number, Wallet>())`, then `wallets(world)`.
 */
export function perWorld<T>(make: (world: World) => T): (world: World) => T {
  const states = new WeakMap<World, { value: T }>()
  return (world) => {
    let state = states.get(world)
    if (!state) {
      state = { value: make(world) }
      states.set(world, state)
    }
    return state.value
  }
}

const secretText = () => randomBytes(24).toString('base64url')
