import type { Browser, Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { launchBrowser } from '../scripts/browser.mjs'
import { ongoingCalls } from '../service/features/calls/OngoingCalls'
import { orderedPerson } from '../service/orderedPerson'
import type { Person } from '../service/people/Person'
import { logIn, Place } from './Place'

let place: Place
let strict: Browser
beforeAll(async () => {
  // A web view is so strict by default: a sound needs a touch, which counts for five seconds.
  strict = await launchBrowser({
    args: [
      '--use-fake-ui-for-media-stream',
      '--use-fake-device-for-media-stream',
      '--autoplay-policy=user-gesture-required',
    ],
  })
  place = await Place.open(async () => strict)
})
afterAll(async () => {
  await place?.close()
  await strict?.close()
})

/** After this time the last touch counts no more. */
const LATER_MS = 7000

/**
 * Waits for the next sound whose address fits, and gives what has become of it. The page tells this in its console: a
 * question by the test would count as a touch.
 */
const fateOf = async (page: Page, sound: RegExp): Promise<string> => {
  const line = await page.waitForEvent('console', {
    predicate: (line) => sound.test(line.text()),
    timeout: 0,
  })
  return line.text().split(' ')[0] ?? ''
}

test('a call rings and a companion answers aloud, though nobody has touched the phone for a while', async () => {
  const { service } = place
  const phone = await place.phone()
  await phone.addInitScript(() => {
    const { play } = HTMLMediaElement.prototype
    HTMLMediaElement.prototype.play = async function () {
      const fate = await play.call(this).then(
        () => null,
        (error: Error) => error,
      )
      console.log(fate?.name ?? 'heard', this.src)
      if (fate) throw fate
    }
    // The user falls silent after three seconds.
    const { getUserMedia } = MediaDevices.prototype
    MediaDevices.prototype.getUserMedia = async function (wanted) {
      const stream = await getUserMedia.call(this, wanted)
      const silence = () => {
        for (const track of stream.getTracks()) track.enabled = false
      }
      setTimeout(silence, 3000)
      return stream
    }
  })
  const page = await place.start(phone)
  await logIn(page, '13800000002')
  await page.getByRole('article').first().waitFor()

  const [friend, me, companion] = ['云上的日子', '13800000002', '星野'].map((name) =>
    orderedPerson(service.world, name),
  ) as [Person, Person, Person]
  service.faults.next('social/friend/netcall/info', { broken: null, delay: LATER_MS })
  const call = ongoingCalls(service.world).ring(friend, me, false)
  expect(await fateOf(page, /ring\.mp3/)).toBe('heard')
  ongoingCalls(service.world).end(call, 'cancelled', friend)

  await page.goto(`${service.url}chat/${companion.id}`)
  await page.getByRole('button', { name: '通话', exact: true }).click()
  service.faults.next('social/ai/netcall/create', { broken: null, delay: LATER_MS })
  await page
    .getByRole('dialog', { name: '通话价格' })
    .getByRole('button', { name: /语音通话/ })
    .click()
  expect(await fateOf(page, /^(?!.*assets\/sounds)/)).toBe('heard')
  expect(place.errors).toEqual([])
})
