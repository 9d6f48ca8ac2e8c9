// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { setPlatform } from '../current'
import { addressesAt } from '../fake/addressesAt'
import { createBrowserPlatform } from './createBrowserPlatform'
import { ImStore } from './im/ImStore'

test('a browser that forbids storage, and channels with it, keeps messages as long as the page', async () => {
  function forbid(): never {
    throw new DOMException('Forbidden', 'SecurityError')
  }
  Object.defineProperty(globalThis, 'indexedDB', { configurable: true, get: forbid })
  vi.stubGlobal('BroadcastChannel', forbid)
  const { boxes, createImEngine } = createBrowserPlatform(addressesAt('http://service.test'))
  await boxes.open('user_data')
  await createImEngine('')
  const store = await ImStore.open('im')
  expect(await store.conversations(['private'], 0, 20)).toEqual([])
})

test('whoever goes back to an app that was closed finds it started anew', async () => {
  const assign = vi.spyOn(location, 'assign').mockReturnValue()
  const reload = vi.spyOn(location, 'reload').mockReturnValue()
  createBrowserPlatform(addressesAt('http://service.test')).quit()
  await soon(() => expect(assign).toHaveBeenCalledWith('/closed.html'))
  // The page may have been closed before it had loaded.
  dispatchEvent(Object.assign(new Event('pageshow'), { persisted: false }))
  expect(reload).not.toHaveBeenCalled()
  dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
  expect(reload).toHaveBeenCalledOnce()
})

test('a call that rings long after the last touch is heard, and so is every sound after it', async () => {
  let isTouched = false
  // Stands in for the audio element of a strict web view.
  class StrictAudio extends EventTarget {
    paused = true
    #mayPlay = false
    load() {
      this.#mayPlay ||= isTouched
    }
    async play() {
      if (!this.#mayPlay) throw new DOMException('Not touched', 'NotAllowedError')
      this.paused = false
    }
    pause() {
      this.paused = true
    }
    removeAttribute() {}
  }
  vi.stubGlobal('Audio', StrictAudio)
  const { audio } = createBrowserPlatform(addressesAt('http://service.test'))
  isTouched = true
  dispatchEvent(new Event('pointerup'))
  isTouched = false
  for (let i = 0; i < 10; i++) {
    const player = audio.createPlayer()
    await player.play('ring.mp3')
    expect(player.state).toBe('playing')
    player.dispose()
  }
})

test.each([
  ['in a browser no call waits for a phone', '', 0],
  ['where the address promises a phone, calls wait for its first word', '?phone=android', 10_000],
])('%s', async (_, query, ms) => {
  vi.useFakeTimers()
  // The window remembers the settings of its first address.
  sessionStorage.clear()
  vi.stubGlobal('location', new URL(`http://app.test/${query}`))
  const answered = vi.fn()
  const { channels } = createBrowserPlatform(addressesAt('http://service.test'))
  void channels.invoke('app_channel', 'getChannel').then(answered)
  if (ms > 0) await vi.advanceTimersByTimeAsync(ms - 100)
  expect(answered).toHaveBeenCalledTimes(0)
  await vi.advanceTimersByTimeAsync(ms && 100)
  expect(answered).toHaveBeenCalledOnce()
  vi.useRealTimers()
})

test('what the phone app has no answer for goes by the permissions that it has, which its web view does not know', async () => {
  const answer = ({ id, method }: { id: number; method: string }) =>
    method === 'status' ? { id, result: 'granted' } : { id, error: { code: 'not-implemented' } }
  const phoneApp = {
    onmessage: (_: { data: string }) => {},
    postMessage(text: string) {
      queueMicrotask(() => this.onmessage({ data: JSON.stringify(answer(JSON.parse(text))) }))
    },
  }
  vi.stubGlobal('phoneApp', phoneApp)
  vi.spyOn(navigator, 'permissions', 'get').mockImplementation(() => undefined as never)
  const phone = createBrowserPlatform(addressesAt('http://service.test'))
  setPlatform(phone)
  expect(await phone.channels.invoke('native_location', 'checkPermission')).toBe(true)
})
