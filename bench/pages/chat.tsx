import { createRoot, type Root } from 'react-dom/client'
import { handleLoginResult } from '~/account/session/loginState'
import { ChatMessageListView, type MessageSource } from '~/chat/rows/ChatMessageListView'
import { chatDetail } from '~/chat/state/chatDetail'
import { KeyValueStore } from '~/core/KeyValueStore'
import { Session } from '~/core/session'
import { imManager } from '~/im/connection/IMManager'
import { receiveMessage } from '~/im/receive/receiveMessage'
import { FakeImEngine } from '~/platform/fake/FakeImEngine'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { AppFrame } from '~/ui/AppFrame'
import { actions, content, conversation, frame, framesUntil, ME, painted } from './conversation'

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
let lastTarget = 100

const shows = (text: string) => {
  const log = document.querySelector('[role="log"]')
  const row = log && [...log.querySelectorAll('p')].findLast((one) => one.textContent === text)
  if (!row) return false
  const { top, bottom } = row.getBoundingClientRect()
  return top >= 0 && bottom <= 844 && getComputedStyle(row).visibility === 'visible'
}
const scroller = () => document.querySelector('[role="log"]') as HTMLElement

/** The state of the chat that was opened last. */
const current = () => chatDetail(String(lastTarget))

const measures = {
  /** Shows a chat with so many stored messages. Gives the ms until the newest message is drawn. */
  async open(count: number): Promise<number> {
    await ready
    engine.store.deleteMessages(() => true)
    const targetId = String(++lastTarget)
    for (const message of conversation(targetId, count)) engine.store.add(message, false)
    root?.unmount()
    root = null
    await painted()
    const start = performance.now()
    root = createRoot(document.getElementById('root')!)
    root.render(<ChatPage chat={current()} />)
    await framesUntil(() => shows('newest'))
    return performance.now() - start
  },

  /** Scrolls up to the very first message, faster than a finger can. Gives the number of messages. */
  async scrollToOldest(): Promise<number> {
    while (current().state.hasMore || scroller().scrollTop > 0) {
      scroller().scrollTop -= 400
      await frame()
    }
    return current().state.messages.length
  },

  /** Sends twenty texts. Gives the most frames that any of them took to appear in the list. */
  async send(): Promise<number> {
    let most = 0
    for (let turn = 0; turn < 20; turn++) {
      current().sendChatText(`typed ${turn}`)
      const frames = await framesUntil(() => shows(`typed ${turn}`))
      most = Math.max(most, frames)
    }
    return most
  },

  /** Types while fifty messages a second arrive. */
  async typeInFlood(): Promise<void> {
    const { targetId } = current()
    let arrived = 0
    const timer = setInterval(() => engine.receive({ targetId, content: content(++arrived) }), 20)
    document.querySelector('input')?.focus()
    for (let letter = 0; letter < 60; letter++) {
      await new Promise((next) => setTimeout(next, 37))
      document.execCommand('insertText', false, '好')
    }
    clearInterval(timer)
  },
}

declare global {
  interface Window {
    chatMeasures: typeof measures
  }
}
window.chatMeasures = measures
