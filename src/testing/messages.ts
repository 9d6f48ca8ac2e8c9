import { ChatBusinessInfo } from '~/im/models/ChatBusinessInfo'
import { type ChatMessage, DISPLAY, makeChatMessage } from '~/im/models/ChatMessage'
import type { ImContent, ImConversation, ImMessage } from '~/platform/im'
import { imMessage } from '~/platform/imMessages'

/** The user with whom the tests chat. */
export const PEER = '8'

/** A message from the peer, as the messaging service delivers it. */
export const received = (content: ImContent | string, fields: Partial<ImMessage> = {}): ImMessage =>
  imMessage({ targetId: PEER, senderUserId: PEER, direction: 'receive', ...fields, content })

/** The content of one of the app's own message types. */
export const customContent = (type: string, context: unknown): ImContent => ({
  kind: 'custom',
  objectName: 's:privateChatCustomMessage',
  fields: { type, context: typeof context === 'string' ? context : JSON.stringify(context) },
})

type ChatFields = Partial<Omit<ChatMessage, 'business'>> & { business?: Partial<ChatBusinessInfo> }

/** A text of the peer's, as a chat shows it. */
export const chatMessage = ({ business = {}, ...fields }: ChatFields = {}): ChatMessage =>
  makeChatMessage({
    type: 'Text',
    content: '你好',
    displayKind: DISPLAY.peer,
    business: ChatBusinessInfo.make(business),
    sdkMessage: received('你好'),
    ...fields,
  })

/** The chat with the peer, as the messaging service lists it. */
export const conversation = (fields: Partial<ImConversation> = {}): ImConversation => ({
  type: 'private',
  targetId: PEER,
  channelId: '',
  unreadCount: 0,
  top: false,
  blocked: false,
  operationTime: 0,
  lastMessage: null,
  ...fields,
})
