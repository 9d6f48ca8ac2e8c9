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
  /** When several windows show the account, only one of them is the first. */
  readonly isFirstWindow: boolean

  /** There is one listener each. */
  onStatusChanged: ((status: ImStatus) => void) | null
  onMessageReceived: ((message: ImMessage, left: { count: number; offline: boolean }) => void) | null
  onMessageRecalled: ((message: ImMessage) => void) | null
  /** Another window of the account has inserted a message. */
  onMessageInserted: ((message: ImMessage) => void) | null
  /** Another window has changed a stored message, or the service has answered a sent one. */
  onMessageChanged: ((target: ImMessageId, change: ImMessageChange) => void) | null
  /** Another window has read, pinned, muted or removed a conversation, or deleted messages of it. */
  onConversationChanged: ((change: ImConversationChange) => void) | null

  /** Newest first by `operationTime`, from before `startTime`; 0 for the first page. */
  getConversations(types: ImConversationType[], startTime: number, count: number): Promise<ImConversation[]>
  getConversation(type: ImConversationType, targetId: string): Promise<ImConversation | null>
  getBlockedConversations(types: ImConversationType[]): Promise<ImConversation[]>
  getUnreadConversations(types: ImConversationType[]): Promise<ImConversation[]>
  getTotalUnreadCount(types: ImConversationType[]): Promise<number>
  removeConversation(type: ImConversationType, targetId: string): Promise<void>
  setConversationTop(type: ImConversationType, targetId: string, top: boolean): Promise<void>
  setNotificationBlocked(type: ImConversationType, targetId: string, blocked: boolean): Promise<void>

  /** Newest first, from the local store, sent before `before` (0 for the newest). */
  getHistory(type: ImConversationType, targetId: string, before: number, count: number): Promise<ImMessage[]>
  getMessage(uid: string): Promise<ImMessage | null>
  clearUnread(type: ImConversationType, targetId: string, until: number): Promise<void>
  /** Deletes the local messages of a conversation up to a time, 0 for all. */
  clearMessages(type: ImConversationType, targetId: string, until: number): Promise<void>
  deleteMessages(uids: string[]): Promise<void>
  /** Does nothing when the message is not stored. */
  changeMessage(target: ImMessageId, change: ImMessageChange): Promise<void>

  /** Has its `uid` and time, but is not stored before `insert`; null when it cannot be made. */
  createMessage(type: ImConversationType, targetId: string, content: ImContent): ImMessage | null
  /**
   * Stores a message without sending it, and gives it as it is stored. When the window is closed before it calls
   * `send`, a message that was "sending" is "failed" from then on.
   */
  insert(message: ImMessage): Promise<ImMessage>
  /**
   * Sends an inserted message, in the order of the calls. Gives the code of the service's answer, `IM_OK` or that of
   * a refusal. Until it comes nobody knows whether the peer has the message, so after a lost connection or a restart
   * the engine sends it again. The app may do so too: the service takes each `uid` once.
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
/** The user has blocked the person that the message is for. */
export const IM_PEER_BLOCKED = 405

export type ImConversationType = 'private' | 'group' | 'chatroom' | 'system'
type ImSentStatus = 'sending' | 'failed' | 'sent' | 'received' | 'read' | 'destroyed' | 'canceled'
type ImReceivedStatus = 'unread' | 'read' | 'listened' | 'downloaded' | 'retrieved' | 'multipleReceive'

/** What a message carries, by kind. */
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
  /** ms since the epoch, strictly rising within a conversation for stored messages. */
  sentTime: number
  receivedTime: number
  offline: boolean
  /** JSON text that travels with the message. */
  extra: string
  /** JSON text that stays on this device. */
  localExtra: string
  push: { title: string; content: string; data: string } | null
  content: ImContent
}

/** Which message is meant, and where it is. */
export type ImMessageId = Pick<ImMessage, 'uid' | 'conversationType' | 'targetId'>

/** A change of a stored message. In `localExtra` are the entries to be set; null removes one. */
export interface ImMessageChange
  extends Partial<Pick<ImMessage, 'content' | 'extra' | 'sentStatus' | 'receivedStatus' | 'sentTime'>> {
  localExtra?: Record<string, unknown>
}

/** Which conversation is to be read anew, and what it has lost. */
export interface ImConversationChange extends Omit<ImMessageId, 'uid'> {
  /** The conversation has left the list, until its next message. */
  removed?: true
  /** These messages are gone, by their uid. */
  deleted?: string[]
  /** All messages up to this time are gone. */
  clearedUntil?: number
}

export interface ImConversation {
  type: ImConversationType
  targetId: string
  channelId: string
  unreadCount: number
  top: boolean
  blocked: boolean
  /** ms since the epoch of the last change that moves it in the list. */
  operationTime: number
  lastMessage: ImMessage | null
}
