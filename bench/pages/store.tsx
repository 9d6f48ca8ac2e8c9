import { ImStore } from '~/platform/browser/im/ImStore'
import { conversation } from './conversation'

declare global {
  interface Window {
    /** Fills the store with a chat of so many messages. */
    fillStore(targetId: string, count: number): Promise<void>
    /** Gives the time of storing that a message of this chat is sent again, in ms. */
    sendAgain(targetId: string): Promise<number>
  }
}

const BATCH = 500
const store = ImStore.open('bench')

window.fillStore = async (targetId, count) => {
  const messages = conversation(targetId, count)
  for (let start = 0; start < count; start += BATCH) {
    await (await store).change((change) => change.add(messages.slice(start, start + BATCH), () => false))
  }
}

window.sendAgain = async (targetId) => {
  const open = await store
  const sentTime = Date.now()
  const start = performance.now()
  await open.change((change) => change.changeMessage(`${targetId} 0`, { sentStatus: 'sending', sentTime }))
  return performance.now() - start
}
