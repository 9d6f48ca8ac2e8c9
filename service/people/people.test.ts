import { expect, test } from 'vitest'
import { sendFirstMessages } from '../features/messages/firstMessages'
import { ownProfiles } from '../features/profile/ownProfiles'
import { World } from '../world'

test("people don't contradict themselves", () => {
  const world = new World()
  const me = world.personByPhone('13800000001') ?? expect.fail()
  const sent: { from: number; sentAt?: number }[] = []
  world.im = { ...world.im, send: (message) => sent.push(message) }
  sendFirstMessages(world, me, 'phone')
  const writers = sent.map(({ from, sentAt }) => ({ writer: world.person(from), time: sentAt ?? 0 }))
  expect(writers.length).toBeGreaterThan(8)
  for (const { writer, time } of writers) expect(writer?.lastSeen).toBeGreaterThanOrEqual(time)

  for (const person of world.people.values()) {
    const { live } = ownProfiles(world).of(person).life
    expect(`${person.marriage} ${live}`).not.toMatch(/(?:单身|离异) Partner/)
  }
})
