/**
 * The instant-messaging SDK as the app uses it. An operation of the store that fails rejects with an `ImError`; any
 * answer may stay away, so callers limit each wait. Changes reach the store in the order of the calls.
 */
export interface ImEngine {
  /** Tells the engine how a custom type is stored: `counted` messages raise the unread count. */
  registerMessageType(objectName: string, options: { counted: boolean }): number

  connect(
    token: string,
    timeoutSeconds: number,
    callbacks: { databaseOpened(code: number): void; connected(code: number, userId: string): void },
  ): void
  disconnect(options: { receivePush: boolean }): void
  readonly status: ImStatus
  /** Whether this is the first of the windows that show the account. Only one of them is. */
  readonly isFirstWindow: boolean

  /** The next fields hold one listener each. */
  onStatusChanged: ((status: ImStatus) => void) | null
  onMessageReceived: ((message: ImMessage, left: { count: number; offline: boolean }) => void) | null
  onMessageRecalled: ((message: ImMessage) => void) | null
  /** Called when the phone has no room for a received message. The app has got it, but the store has not. */
  onStoreFull: (() => void) | null
  /**
   * Called when another window of the account has inserted a message, or when there is room again for one that was
   * received without.
   */
  onMessageInserted: ((message: ImMessage) => void) | null
  /** Called when another window has changed a stored message, or the service has answered a sent one. */
  onMessageChanged: ((target: ImMessageId, change: ImMessageChange) => void) | null
  /**
   * Called when another window has read, pinned, muted or removed a conversation, or deleted messages of it, and when any
   * window has deleted one.
   */
  onConversationChanged: ((change: ImConversationChange) => void) | null

  /** Conversations from before `startTime` (0 for the first page), newest first by `operationTime`. */
  getConversations(types: ImConversationType[], startTime: number, count: number): Promise<ImConversation[]>
  getConversation(type: ImConversationType, targetId: string): Promise<ImConversation | null>
  getBlockedConversations(types: ImConversationType[]): Promise<ImConversation[]>
  getUnreadConversations(types: ImConversationType[]): Promise<ImConversation[]>
  getTotalUnreadCount(types: ImConversationType[]): Promise<number>
  /** Removes a conversation from the list. Its messages stay, and the next one brings it back. */
  removeConversation(type: ImConversationType, targetId: string): Promise<void>
  /**
   * Removes those conversations in which nothing has happened since a time, and that are neither pinned nor unread. Gives
   * the ids of the removed ones.
   */
  removeSilentConversations(type: ImConversationType, targetIds: string[], since: number): Promise<string[]>
  /** Removes a conversation with all its messages. What comes later begins it anew. */
  deleteConversation(type: ImConversationType, targetId: string): Promise<void>
  setConversationTop(type: ImConversationType, targetId: string, top: boolean): Promise<void>
  setNotificationBlocked(type: ImConversationType, targetId: string, blocked: boolean): Promise<void>

  /** Messages from the local store, sent before `before` (0 for the newest), newest first. */
  getHistory(type: ImConversationType, targetId: string, before: number, count: number): Promise<ImMessage[]>
  getMessage(uid: string): Promise<ImMessage | null>
  clearUnread(type: ImConversationType, targetId: string, until: number): Promise<void>
  deleteMessages(uids: string[]): Promise<void>
  /** Changes a stored message; does nothing when it is not stored. */
  changeMessage(target: ImMessageId, change: ImMessageChange): Promise<void>

  /** Makes a message with its `uid` and time, which is not stored before `insert`; null when it cannot be made. */
  createMessage(type: ImConversationType, targetId: string, content: ImContent): ImMessage | null
  /**
   * Stores a message without sending it, and gives it as it is stored. When the window is closed before it calls
   * `send`, a message that was "sending" is "failed" from then on. One that is not `isListed` stands in the history
   * alone: it is never the last message of its conversation, and does not move it in the list.
   */
  insert(message: ImMessage, isListed?: boolean): Promise<ImMessage>
  /**
   * Sends an inserted message, in the order of the calls. Gives the code of the service's answer, `IM_OK` or that of a
   * refusal. Until the answer comes nobody knows whether the peer has the message, so after a lost connection or a
   * restart the engine sends it again. The app may do so too: the service takes each `uid` once.
   */
  send(message: ImMessage): Promise<number>
}

export class ImError extends Error {
  constructor(readonly code: number) {
    super(`code=${code}`)
  }
}

export type ImStatus =
  | 'networkUnavailable'
  | 'connected'
  | 'connecting'
  | 'unconnected'
  | 'kickedOffline'
  | 'tokenIncorrect'
  | 'blocked'
  | 'signedOut'
  | 'suspended'
  | 'timeout'
  | 'unknown'

export const IM_OK = 0
export const IM_TOKEN_INVALID = 62008
export const IM_ALREADY_CONNECTED = 68002
/** The code of a failed operation for which the phone has no room; a store that is slow or broken gives others. */
export const IM_STORE_FULL = 33003
/** The code for a message to a person whom the user has blocked. */
export const IM_PEER_BLOCKED = 405

export type ImConversationType = 'private' | 'group' | 'chatroom' | 'system'
type ImSentStatus = 'sending' | 'failed' | 'sent' | 'received' | 'read' | 'destroyed' | 'canceled'
type ImReceivedStatus = 'unread' | 'read' | 'listened' | 'downloaded' | 'retrieved' | 'multipleReceive'

/** The content of a message, by its kind. */
export type ImContent =
  | { kind: 'text'; text: string }
  | { kind: 'image'; localPath: string; remoteUrl: string; thumbnail: string }
  | { kind: 'voice'; localPath: string; remoteUrl: string; duration: number }
  | { kind: 'custom'; objectName: string; fields: Record<string, unknown> }
  | { kind: 'command'; name: string; data: string }
  | { kind: 'unknown'; objectName: string; rawData: string }

export interface ImMessage {
  /** The id of the message. It never changes, and is the same on all devices. */
  uid: string
  conversationType: ImConversationType
  targetId: string
  channelId: string
  senderUserId: string
  direction: 'send' | 'receive'
  sentStatus: ImSentStatus
  receivedStatus: ImReceivedStatus
  /** The time of sending in ms since the epoch. Within a conversation no two stored messages have the same time. */
  sentTime: number
  receivedTime: number
  offline: boolean
  /** A JSON text that travels with the message. */
  extra: string
  /** A JSON text that stays on this device. */
  localExtra: string
  push: { title: string; content: string; data: string } | null
  content: ImContent
}

/** The id of a message, with its conversation. */
export type ImMessageId = Pick<ImMessage, 'uid' | 'conversationType' | 'targetId'>

/** A change of a stored message. `localExtra` has the entries to set; null removes an entry. */
export interface ImMessageChange
  extends Partial<Pick<ImMessage, 'content' | 'extra' | 'sentStatus' | 'receivedStatus' | 'sentTime'>> {
  localExtra?: Record<string, unknown>
}

/** A conversation that has to be read anew, and the things that it has lost. */
export interface ImConversationChange extends Omit<ImMessageId, 'uid'> {
  /** Whether the conversation has left the list, until its next message. */
  removed?: true
  /** The uids of deleted messages. */
  deleted?: string[]
  /** The time up to which all messages were deleted. */
  clearedUntil?: number
}

export interface ImConversation {
  type: ImConversationType
  targetId: string
  channelId: string
  unreadCount: number
  top: boolean
  blocked: boolean
  /** The time of the last change that moves the conversation in the list, in ms since the epoch. */
  operationTime: number
  lastMessage: ImMessage | null
}
