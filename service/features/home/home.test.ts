import { expect, test } from 'vitest'
import { HomeListState, type HomeUserCard } from '~/home/lists/HomeUserCard'
import { phoneOf, testService } from '../../testService'

const service = await testService()
const client = await phoneOf(service, '13800000001')

async function all(path: string, body = {}): Promise<HomeUserCard[]> {
  const people: HomeUserCard[] = []
  for (let offset = 0; ; ) {
    const page = HomeListState.read((await client.call(path, { ...body, offset })).data)
    people.push(...page.list)
    if (!page.hasMore) return people
    offset = page.offset
  }
}
const distinct = (people: readonly HomeUserCard[]) => new Set(people.map(({ userId }) => userId)).size

test('everybody can be found once, the nearest of the other sex first, in the ages that were asked for', async () => {
  const others =
    [...service.world.people.values()].filter(({ regComplete, kind }) => regComplete && kind !== 'official')
      .length - 1
  const recommended = await all('social/friend/home/recommend')
  expect([recommended.length, distinct(recommended)]).toEqual([others, others])

  const here = { hasPosition: 'True', lat: 31.23, lng: 121.47 }
  const near = await all('social/friend/home/nearbyV2', here)
  const women = near.findIndex(({ sex }) => sex === 'Female')
  expect(near.slice(women).every(({ sex }) => sex === 'Female')).toBe(true)
  const distances = near
    .slice(0, women)
    .flatMap(({ area }) => (area?.endsWith('km') ? Number.parseFloat(area) : []))
  expect(near).toHaveLength(others)
  expect(distances.length).toBeGreaterThan(2)
  expect(distances).toEqual(distances.toSorted((a, b) => a - b))

  const [nearest] = near
  const page = await client.call('user/acct/info/homePage', { userId: String(nearest?.userId) })
  expect(page.data.distance).toBe(nearest?.area)

  await client.call('social/friend/home/saveSearchConfig', { minAge: 20, maxAge: 25 })
  const young = (await all('social/friend/home/newUserV2')).filter(({ userType }) => userType === 'User')
  expect(young.length).toBeGreaterThan(0)
  expect(young.every(({ age }) => age >= 20 && age <= 25)).toBe(true)
})

test('who was greeted stays greeted', async () => {
  const [first, second] = await all('social/friend/home/recommend')
  const greet = (person = first) =>
    client.call('social/friend/chat/chatUp', { friendId: String(person?.userId) })
  const { content } = (await greet()).data
  expect(content).not.toBe('')
  expect((await greet()).data.content).toBe(content)
  const from = service.world.personByPhone('13800000001')?.id ?? 0
  const write = (person = first) =>
    service.world.tell('messageSent', {
      from,
      to: person?.userId ?? 0,
      content: { kind: 'text', text: content },
    })
  write()
  expect((await greet()).data.content).toBe('')
  write(second)
  expect((await greet(second)).data.content, 'paid for after a message').not.toBe('')
  expect((await all('social/friend/home/recommend'))[0]?.greeted).toBe(true)
  service.faults.next('social/friend/chat/chatUp', { code: 1011 })
  expect((await greet()).code).toBe(1011)
})

test('nothing that is offered leads to a page that is not there', async () => {
  const paths = ['social/friend/home/info', 'user/acct/info/myInfo', 'social/friend/home/recommend']
  const answers = await Promise.all(paths.map(async (path) => (await client.call(path)).data))
  const offered = [...JSON.stringify(answers).matchAll(/"touchType":"(\w+)"/g)].map(([, type]) => type)
  expect(offered.length).toBeGreaterThan(10)
  expect(offered).not.toContain('VideoMatch')
  expect(answers[0].showVideoMatch).not.toBe('True')
})
