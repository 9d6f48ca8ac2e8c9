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

/** The portrait beside each message, in both lists. */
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

/** As little as a message can be: a portrait, and the words or a place for the picture beside it. */
function PlainRow({ message: { content, direction } }: { message: ImMessage }) {
  return (
    <div
      style={{
        display: 'flex',
        gap: 8,
        padding: 8,
        flexDirection: direction === 'send' ? 'row-reverse' : 'row',
      }}
    >
      <img src={portrait} alt="" width={40} height={40} style={{ borderRadius: '50%' }} />
      <p style={{ maxWidth: 240, padding: 10, borderRadius: 8, background: '#eee' }}>
        {content.kind === 'text' && content.text}
        {content.kind === 'image' && <img src={portrait} alt="" width={135} height={135} />}
        {content.kind === 'voice' && `${content.duration}″`}
      </p>
    </div>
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
  plain: {
    view: (
      <div id="plain" style={{ height: '100vh', overflow: 'auto' }}>
        {stored.map((message) => (
          <PlainRow key={message.uid} message={message} />
        ))}
      </div>
    ),
    scroller: '#plain',
  },
}

const STEPS = 120
let root: Root | null = null

/** Draws the messages, and then scrolls through all of them. Gives how long each took, in ms. */
async function drawAndScroll(name: 'own' | 'plain'): Promise<{ draw: number; scroll: number }> {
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
