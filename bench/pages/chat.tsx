import { createRoot, type Root } from 'react-dom/client'
import { handleLoginResult } from '~/account/session/login'
import { ChatMessageListView, type MessageSource } from '~/chat/rows/ChatMessageListView'
import { chatDetail } from '~/chat/state/chatDetail'
import { KeyValueStore } from '~/core/KeyValueStore'
import { Session } from '~/core/session'
import { imManager } from '~/im/connection/IMManager'
import { receiveMessage } from '~/im/receive/receiveMessage'
import { FakeImEngine } from '~/platform/fake/FakeImEngine'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { AppFrame } from '~/ui/AppFrame'
import { actions, content, conversation, frame, framesDuring, ME, painted } from './conversation'

const engine = new FakeImEngine({ userId: String(ME) })
installFakePlatform({ im: engine })
const ready = (async () => {
  await KeyValueStore.instance()
  await handleLoginResult(
    Session.make({ sessionId: 's', userId: ME, imToken: 't', regComplete: true, sex: 'Male' }),
  )
  imManager.onMessageReceived(receiveMessage)
  await imManager.connect()
})()

function ChatPage({ chat }: { chat: MessageSource }) {
  return (
    <AppFrame>
      <div style={{ display: 'flex', flexDirection: 'column', height: '100%' }}>
        <div style={{ flex: 1, minHeight: 0 }}>
          <ChatMessageListView chat={chat} actions={actions} />
        </div>
        <input aria-label="text" style={{ height: 48 }} />
      </div>
    </AppFrame>
  )
}

let root: Root | null = null
function show(view: React.ReactNode): void {
  root?.unmount()
  root = createRoot(document.getElementById('root')!)
  root.render(view)
}

const shows = (text: string) => {
  const log = document.querySelector('[role="log"]')
  const row = log && [...log.querySelectorAll('p')].findLast((one) => one.textContent === text)
  if (!row) return false
  const { top, bottom } = row.getBoundingClientRect()
  return top >= 0 && bottom <= 844 && getComputedStyle(row).visibility === 'visible'
}
const scroller = () => document.querySelector('[role="log"]') as HTMLElement

let lastTarget = 100

async function openChat(count: number): Promise<{ ms: number; targetId: string }> {
  await ready
  const targetId = String(++lastTarget)
  for (const message of conversation(targetId, count)) engine.store.add(message, false)
  root?.unmount()
  root = null
  await painted()
  const start = performance.now()
  show(<ChatPage chat={chatDetail(targetId)} />)
  while (!shows('newest')) await painted()
  return { ms: performance.now() - start, targetId }
}

const measures = {
  async open(count: number): Promise<number> {
    return (await openChat(count)).ms
  },

  /** Up to the very first message; the length of each frame. */
  async scrollToOldest(count: number): Promise<number[]> {
    const { targetId } = await openChat(count)
    const chat = chatDetail(targetId)
    const frames = await framesDuring(async () => {
      while (chat.state.hasMore || scroller().scrollTop > 0) {
        scroller().scrollTop -= 800
        await frame()
      }
    })
    const { length } = chat.state.messages
    if (length !== count) throw new Error(`${length} of ${count} messages are there`)
    return frames
  },

  /** The most frames from the sending of a text until it stands in the list. */
  async send(): Promise<number> {
    const { targetId } = await openChat(200)
    let most = 0
    for (let turn = 0; turn < 20; turn++) {
      chatDetail(targetId).sendChatText(`typed ${turn}`)
      let frames = 0
      do {
        await painted()
        frames++
      } while (!shows(`typed ${turn}`))
      most = Math.max(most, frames)
    }
    return most
  },

  /** How long each letter took to be drawn while the chat was flooded. */
  async typeWhileArriving(): Promise<number[]> {
    const { targetId } = await openChat(200)
    let arrived = 0
    const timer = setInterval(() => engine.receive({ targetId, content: content(++arrived) }), 20)
    document.querySelector('input')?.focus()
    const letters: number[] = []
    for (let letter = 0; letter < 60; letter++) {
      await new Promise((next) => setTimeout(next, 37))
      const start = performance.now()
      document.execCommand('insertText', false, '好')
      await painted()
      letters.push(performance.now() - start)
    }
    clearInterval(timer)
    return letters
  },
}

declare global {
  interface Window {
    chatMeasures: typeof measures
  }
}
window.chatMeasures = measures
