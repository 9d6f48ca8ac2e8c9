import { Avatar, ChatContainer, MainContainer, Message, MessageList } from '@chatscope/chat-ui-kit-react'
import '@chatscope/chat-ui-kit-styles/dist/default/styles.min.css'
import type { ReactNode } from 'react'
import { createRoot, type Root } from 'react-dom/client'
import { MessageDetailModel } from '~/chat/models/MessageDetailModel'
import { ChatMessageListView, type MessageSource } from '~/chat/rows/ChatMessageListView'
import { Value } from '~/core/Notifier'
import { userIdProvider } from '~/core/session'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { ChatUser } from '~/im/models/ChatUser'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import type { ImMessage } from '~/platform/im'
import { AppFrame } from '~/ui/AppFrame'
import { actions, conversation, frame, framesUntil, ME, painted } from './conversation'

installFakePlatform({})
userIdProvider.set(ME)

/** The portrait beside each message, in the app's list and in the library's. */
const portrait = new URL('/portrait.svg', location.href).href
const stored = conversation('8', 1000)
const person = ChatUser.make({ headPic: portrait })
const state = {
  messages: stored.map(parseImMessage),
  detail: MessageDetailModel.make({ user: person, friendUser: person }),
  isLoadingMore: false,
  hasMore: false,
}
const chat: MessageSource = Object.assign(new Value(state), {
  loadHistoryMessages: async () => {},
  targetId: '8',
})

function KitMessage({ message }: { message: ImMessage }) {
  const { content, direction, sentTime } = message
  return (
    <Message
      model={{
        message: content.kind === 'text' ? content.text : undefined,
        sentTime: String(sentTime),
        direction: direction === 'send' ? 'outgoing' : 'incoming',
        position: 'single',
      }}
    >
      <Avatar src={portrait} size="md" />
      {content.kind === 'image' && <Message.ImageContent src="" width={135} height={135} />}
      {content.kind === 'voice' && <Message.CustomContent>{content.duration}″</Message.CustomContent>}
    </Message>
  )
}

const lists: Record<string, { view: ReactNode; scroller: string }> = {
  own: {
    view: (
      <AppFrame>
        <ChatMessageListView chat={chat} actions={actions} />
      </AppFrame>
    ),
    scroller: '[role="log"]',
  },
  kit: {
    view: (
      <MainContainer>
        <ChatContainer>
          <MessageList scrollBehavior="auto">
            {stored.map((message) => (
              <KitMessage key={message.uid} message={message} />
            ))}
          </MessageList>
        </ChatContainer>
      </MainContainer>
    ),
    scroller: '.cs-message-list__scroll-wrapper',
  },
}

const STEPS = 120
let root: Root | null = null

/** Draws the messages, and then scrolls through all of them. Gives how long each took, in ms. */
async function drawAndScroll(name: 'own' | 'kit'): Promise<{ draw: number; scroll: number }> {
  const { view, scroller } = lists[name]!
  root?.unmount()
  await painted()
  const start = performance.now()
  root = createRoot(document.getElementById('root')!)
  root.render(view)
  await framesUntil(() => document.body.textContent?.includes('newest') === true)
  await painted()
  const drawn = performance.now()
  const area = document.querySelector(scroller) as HTMLElement
  for (let step = 1; step <= STEPS; step++) {
    area.scrollTop = area.scrollHeight * (1 - step / STEPS)
    await frame()
  }
  return { draw: drawn - start, scroll: performance.now() - drawn }
}

declare global {
  interface Window {
    drawAndScroll: typeof drawAndScroll
  }
}
window.drawAndScroll = drawAndScroll
