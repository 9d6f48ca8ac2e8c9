import { expect, test } from 'vitest'
import { HomeListState, type HomeUserCard } from '~/home/lists/HomeUserCard'
import { PersonalInfo } from '~/profile/home/PersonalInfo'
import type { Person } from '../../people/Person'
import { phoneOf, testService } from '../../testService'

const service = await testService()
const client = await phoneOf(service, '13800000001')

async function all(path: string, body = {}, phone = client): Promise<HomeUserCard[]> {
  const people: HomeUserCard[] = []
  for (let offset = 0; ; ) {
    const page = HomeListState.read((await phone.call(path, { ...body, offset })).data)
    people.push(...page.list)
    if (!page.hasMore) return people
    offset = page.offset
  }
}
const distinct = (people: readonly HomeUserCard[]) => new Set(people.map(({ userId }) => userId)).size

const stalker = await phoneOf(service, '13800000003')
const personOf = (phone: string) => service.world.personByPhone(phone) ?? expect.unreachable()
/** The distances to a person that the home page and the chat tell the stalker. */
async function distancesTo({ id }: Person): Promise<string[]> {
  const page = await stalker.call('user/acct/info/homePage', { userId: String(id) })
  const user = await stalker.call('social/friend/chat/userInfo', { friendId: id })
  return [page.data.distance, user.data.distance]
}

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
    .flatMap(({ area }) => (area?.includes('km') ? Number.parseFloat(area) : []))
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

test('from invented places nobody learns more than in which square kilometre a person is', async () => {
  const him = personOf('13800000002')
  personOf('13800000004').position = { latitude: 31.23, longitude: 121.47 }
  const invented = [
    [31.2, 121.4],
    [31.2307, 121.4693],
    [31.26, 121.47],
    [31.23, 121.52],
  ] as const
  /** All that a stalker learns while he is at a place: the distances, and the order of the nearby list. */
  async function learnt(latitude: number, longitude: number, hideLocation = false) {
    Object.assign(him, { position: { latitude, longitude }, wishes: { ...him.wishes, hideLocation } })
    const answers = []
    for (const [lat, lng] of invented) {
      const near = await all('social/friend/home/nearbyV2', { hasPosition: 'True', lat, lng }, stalker)
      const card = near.find(({ userId }) => userId === him.id)
      const distances = [card?.area, ...(await distancesTo(him))]
      answers.push({ distances, order: near.map(({ userId }) => userId) })
    }
    return answers
  }
  const inOneCorner = await learnt(31.2251, 121.4651)
  expect(inOneCorner[1]?.distances).toEqual(['1km内', '1km内', '1km内'])
  expect(await learnt(31.2349, 121.4749)).toEqual(inOneCorner)
  expect(await learnt(31.2449, 121.4849)).not.toEqual(inOneCorner)

  const hidden = await learnt(31.23, 121.47, true)
  expect(hidden[0]?.distances.join('')).toBe('')
  expect(await learnt(39.9, 116.4, true)).toEqual(hidden)
  him.wishes = { ...him.wishes, hideLocation: false }
})

test('whoever is blocked learns no distance to the other, and finds them in no list; the other finds them last', async () => {
  const his = await phoneOf(service, '13800000002')
  const [him, her] = [personOf('13800000002'), personOf('13800000003')]
  const position = { latitude: 31.23, longitude: 121.47 }
  for (const person of [him, her]) Object.assign(person, { position, online: true })
  const finds = async (phone: typeof client, { id }: Person) => {
    const lists = ['recommend', 'newUserV2', 'nearbyV2'].map((list) =>
      all(`social/friend/home/${list}`, {}, phone),
    )
    return (await Promise.all(lists)).map((people) => people.some(({ userId }) => userId === id))
  }
  expect(await finds(stalker, him)).toEqual([true, true, true])
  expect(await distancesTo(him)).toEqual(['1km内', '1km内'])
  await his.call('social/friend/relation/black', { friendId: her.id })
  expect(await finds(stalker, him)).toEqual([false, false, false])
  expect(await distancesTo(him)).toEqual(['', ''])
  expect(await finds(his, her)).toEqual([true, true, true])
  for (const list of ['recommend', 'newUserV2', 'nearbyV2'])
    expect((await all(`social/friend/home/${list}`, {}, his)).at(-1)?.userId, list).toBe(her.id)
  await his.call('social/friend/relation/recover', { friendId: her.id })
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

test('whoever has answered somebody is offered no greeting for them, and pays for none', async () => {
  const his = await phoneOf(service, '13800000004')
  const [him, her] = [personOf('13800000004'), personOf('13800000003')]
  const isGreeted = async () => {
    const card = (await all('social/friend/home/recommend', {}, his)).find(({ userId }) => userId === her.id)
    const page = await his.call('user/acct/info/homePage', { userId: String(her.id) })
    return [card?.greeted, PersonalInfo.read(page.data).greeted]
  }
  await stalker.call('social/friend/chat/chatUp', { friendId: String(him.id) })
  expect(await isGreeted()).toEqual([false, false])
  await his.call('social/friend/chat/sendMsg', { friendId: String(her.id), content: '你好！' })
  expect(await isGreeted()).toEqual([true, true])
  const coins = service.world.ledger.coinsOf(him.id)
  expect((await his.call('social/friend/chat/chatUp', { friendId: String(her.id) })).code).toBe(200)
  expect(service.world.ledger.coinsOf(him.id)).toBe(coins)

  // A list from before her first message still offers the greeting.
  await stalker.call('social/friend/chat/sendMsg', {
    friendId: personOf('13800000001').id,
    content: '你好！',
  })
  const answer = await client.call('social/friend/chat/chatUp', { friendId: String(her.id) })
  expect(answer.data).toMatchObject({ message: '已搭讪', content: '' })
})

test('nothing that is offered leads to a page that is not there', async () => {
  const paths = ['social/friend/home/info', 'user/acct/info/myInfo', 'social/friend/home/recommend']
  const answers = await Promise.all(paths.map(async (path) => (await client.call(path)).data))
  const offered = [...JSON.stringify(answers).matchAll(/"touchType":"(\w+)"/g)].map(([, type]) => type)
  expect(offered.length).toBeGreaterThan(10)
  expect(offered).not.toContain('VideoMatch')
  expect(answers[0].showVideoMatch).not.toBe('True')
})
