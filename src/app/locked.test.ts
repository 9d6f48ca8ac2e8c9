import { expect, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { raiseAnyEvent } from '../../service/features/tester/anyEvent'
import { sendAnyMessage } from '../../service/features/tester/anyMessage'
import { enterApp, startWithService } from './testApp'

const [CHILD, STRANGER] = [10_902, 10_002]

const { service, app } = await startWithService()

await enterApp(app, '13800000002')

test('a locked app shows nothing but its lock, whatever anybody sends', async () => {
  const { teenagerMode } = await import('~/settings/teenager/TeenagerModeNotifier')
  const { eventBus } = await import('~/im/events/eventBus')
  const { serverEventKinds } = await import('~/im/events/serverEventKinds')
  const { messageTypes } = await import('~/im/messageTypes/messageTypes')
  const { handleTouchAction } = await import('~/navigation/handleTouchAction')
  const { touchActionNames } = await import('~/navigation/touchActions')
  void app.pageStack.push('/settings')
  void app.pageStack.push('/youth-mode')
  teenagerMode().acceptFirstPassword('1234')
  expect(await teenagerMode().confirmNewPassword('1234')).toBe(true)

  const shown: string[] = []
  app.layers.subscribe(({ layers }) => shown.push(...layers.map(({ level }) => level)))
  const asked = vi.spyOn(globalThis, 'fetch')
  let messages = 0
  eventBus.subscribe('privateMessage', () => void messages++)
  const ends = [STRANGER, CHILD].map((id) => service.world.people.get(id) ?? expect.fail())
  const pair = { from: ends[0]!, to: ends[1]! }
  for (const event of serverEventKinds) {
    if (!event.startsWith('Ban')) raiseAnyEvent(service.world, pair, event, {})
  }
  const types = Object.keys(messageTypes)
  for (const type of types) sendAnyMessage(service.world, pair, type, {})
  await soon(() => expect(messages).toBeGreaterThanOrEqual(types.length))
  for (const name of touchActionNames()) handleTouchAction(name, String(STRANGER))
  app.phone.channels.emit('native_push_route_events', { route: `/chat/${STRANGER}` })
  // A wrong page or sheet would first ask the service or fetch its code, so the test waits until no request follows.
  for (let answered = -1; answered < asked.mock.calls.length; ) {
    answered = asked.mock.calls.length
    await Promise.allSettled(asked.mock.settledResults.map(({ value }) => value))
    await vi.dynamicImportSettled()
  }
  expect([shown, app.pageStack.pages.map(({ path }) => path)]).toEqual([[], ['/youth-mode']])
})
