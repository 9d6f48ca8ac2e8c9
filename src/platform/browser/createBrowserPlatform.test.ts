// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { createBrowserPlatform } from './createBrowserPlatform'
import { ImStore } from './im/ImStore'

test('a browser that forbids storage keeps messages as long as the page', async () => {
  Object.defineProperty(globalThis, 'indexedDB', {
    configurable: true,
    get() {
      throw new DOMException('Forbidden', 'SecurityError')
    },
  })
  vi.stubGlobal('BroadcastChannel', EventTarget)
  const { boxes, createImEngine } = createBrowserPlatform()
  await boxes.open('user_data')
  await createImEngine('')
  const store = await ImStore.open('im')
  expect(await store.conversations(['private'], 0, 20)).toEqual([])
})
