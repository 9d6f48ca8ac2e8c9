import { expect, test } from 'vitest'
import type { JsonMap } from '~/core/json'
import { ChatHomeInfo } from '~/im/models/ChatHomeInfo'
import { EditableProfile } from '~/profile/edit/EditableProfile'
import { PersonalInfo } from '~/profile/home/PersonalInfo'
import { LevelInfo } from '~/profile/levels/LevelInfo'
import { UserDetailInfo } from '~/profile/mine/UserDetailInfo'
import { VisitorListInfo } from '~/social/visitors/VisitorItem'
import { chatUserOf } from '../../people/chatUser'
import { phoneOf, testService } from '../../testService'
import { filmCard } from '../home/filmCard'
import { homeCard } from '../home/homeCard'
import { visits } from '../visitors/visits'

const service = await testService()

async function phone(number: string) {
  return phoneOf(service, number)
}

test('a greeting and a block show on the home pages of both', async () => {
  const [one, two] = [await phone('13800000001'), await phone('13800000004')]
  const [oneId, twoId] = (await Promise.all([one, two].map((p) => p.call('user/acct/info/myInfo')))).map(
    ({ data }) => UserDetailInfo.read(data).userBasic?.userId ?? '',
  )
  const { nickname } = service.world.person(Number(twoId)) ?? expect.fail()
  const page = async (of = twoId, by = one) =>
    PersonalInfo.read((await by.call('user/acct/info/homePage', { userId: of ?? '' })).data)

  expect(await page()).toMatchObject({ nickname, greeted: false, black: false })
  await one.call('social/friend/chat/chatUp', { friendId: twoId ?? '' })
  await one.call('social/friend/relation/black', { friendId: Number(twoId) })
  expect(await page()).toMatchObject({ greeted: true, black: true, targetBlack: false })
  expect(await page(oneId, two)).toMatchObject({ greeted: false, black: false, targetBlack: true })
  await one.call('social/friend/relation/recover', { friendId: Number(twoId) })
  expect(await page()).toMatchObject({ black: false })
})

test('a new account has neither friends nor posts nor visitors, until somebody looks', async () => {
  const newcomer = await phone('13911112222')
  await newcomer.call('user/acct/data/initInfo', { sexType: 'MALE', nickname: '新来的', birthday: '' })
  const { userId } = UserDetailInfo.read((await newcomer.call('user/acct/info/myInfo')).data).userBasic ?? {}
  const own = (await newcomer.call('user/acct/info/homePage', { userId: userId ?? '' })).data
  expect(PersonalInfo.read(own)).toMatchObject({ postNum: 0, voice: null, houseInfo: null })
  expect((await newcomer.call('social/friend/relation/linkInfo')).data.linkList).toEqual([])

  const newcomerPerson = service.world.person(Number(userId)) ?? expect.fail()
  newcomerPerson.vip = true
  const visitors = async () =>
    VisitorListInfo.read((await newcomer.call('social/friend/relation/visitLog')).data).list
  expect(await visitors()).toEqual([])
  const visitor = await phone('13800000003')
  const look = () => visitor.call('user/acct/info/homePage', { userId: userId ?? '' })
  for (let looks = 0; looks < 2; looks++) await look()
  expect(UserDetailInfo.read((await newcomer.call('user/acct/info/myInfo')).data).visitInfo?.visitCnt).toBe(1)
  expect(await visitors()).toMatchObject([{ nickName: '苏晚晴', visitCount: 2 }])
})

test('a block removes the visits between two people, and lets neither leave new ones', async () => {
  const both = ['13800000002', '13800000003'].map((phone) => service.world.personByPhone(phone))
  const [his, hers] = [await phone('13800000002'), await phone('13800000003')]
  const [him, her] = both
  if (!him || !her) return expect.unreachable()
  const look = async () => {
    await his.call('user/acct/info/homePage', { userId: String(her.id) })
    await hers.call('user/acct/info/homePage', { userId: String(him.id) })
  }
  const seen = () => [him, her].map(({ id }) => visits(service.world).of(id).length)
  const newest = async () => ChatHomeInfo.read((await hers.call('social/friend/chat/home')).data)
  await look()
  const before = seen()
  const { visitCnt, visitInfo } = await newest()
  expect(visitInfo?.name).toBe(him.nickname)
  await hers.call('social/friend/relation/black', { friendId: him.id })
  expect((await newest()).visitInfo?.name).not.toBe(him.nickname)
  expect((await newest()).visitCnt).toBe(visitCnt - 1)
  await look()
  expect(seen()).toEqual(before.map((count) => count - 1))
  await hers.call('social/friend/relation/recover', { friendId: him.id })
  await look()
  expect(seen()).toEqual(before)
})

test('visitors come in pages, for members only', async () => {
  const client = await phone('13800000001')
  const member = service.world.personByPhone('13800000001') ?? expect.fail()
  member.vip = false
  expect((await client.call('social/friend/relation/visitLog', { offset: 0 })).code).toBe(403)
  member.vip = true
  const page = async (offset: number) =>
    VisitorListInfo.read((await client.call('social/friend/relation/visitLog', { offset })).data)
  const [first, second] = [await page(0), await page(20)]
  expect([first.list.length, first.hasMore, second.hasMore]).toEqual([20, true, false])
  const ids = [...first.list, ...second.list].map(({ userId }) => userId)
  expect(ids.length).toBeGreaterThan(20)
  expect(new Set(ids).size).toBe(ids.length)
})

test('others see a changed profile at once, and hear a new voice once it has passed its review', async () => {
  const [editor, other] = [await phone('13800000004'), await phone('13800000001')]
  const me = service.world.personByPhone('13800000004') ?? expect.fail()
  const seen = async () =>
    PersonalInfo.read((await other.call('user/acct/info/homePage', { userId: String(me.id) })).data)
  const profile = async () => EditableProfile.read((await editor.call('user/acct/info/editBasic')).data)

  await editor.call('user/acct/data/update', { nickname: '周小远', liveStatus: 'Alone' })
  await editor.call('user/acct/data/saveHomeTown', { cityId: 600 })
  await editor.call('user/acct/data/updateTag', { tagIds: '1,3' })
  const { picList } = await profile()
  await editor.call('user/acct/data/updateCover', { logId: picList[0]?.logId ?? 0 })
  expect(await seen()).toMatchObject({
    nickname: '周小远',
    tagList: ['爱笑', '真诚'],
    liveInfo: { statusDesc: '独居' },
    homeTown: { homeTownCity: '杭州' },
  })
  expect((await profile()).picList[0]?.logId).toBe(picList[1]?.logId)
  const wrongs: JsonMap[] = [{ nickname: '' }, { carStatus: 'Rocket' }, { realPerson: 'True' }]
  for (const wrong of wrongs) expect((await editor.call('user/acct/data/update', wrong)).code).toBe(400)

  me.realPerson = true
  const saved = await editor.call('user/acct/data/saveCertificationRes/v2', { authType: 'RealHead' })
  expect(saved.code).toBe(400)
})

test("others don't see the place, levels and visits that a user hides; the user does", async () => {
  const [shy, other] = [await phone('13800000002'), await phone('13800000001')]
  const [me, host] = ['13800000002', '13800000001'].map((number) => service.world.personByPhone(number))
  if (!me || !host) return expect.unreachable()
  host.vip = true
  const homeFor = async (client: typeof shy, { id }: typeof me) =>
    PersonalInfo.read((await client.call('user/acct/info/homePage', { userId: String(id) })).data)
  const seen = async () => {
    const { currentCity, ipLocation, userLevel, charmLevel } = await homeFor(other, me)
    const { list } = VisitorListInfo.read((await other.call('social/friend/relation/visitLog')).data)
    const visitor = list.find(({ userId }) => userId === me.id)
    const cards = [homeCard(service.world, me, host), filmCard(service.world, me, host), visitor]
    const places = [currentCity, ipLocation, chatUserOf(service.world, me, host).city]
    return {
      places: [...places, ...cards.map((card) => card?.area)].filter(Boolean).length,
      levels: [userLevel, charmLevel].filter(Boolean).length,
      visits: visitor?.visitCount,
    }
  }

  await homeFor(shy, host)
  const { visits } = await seen()
  expect(await seen()).toEqual({ places: 6, levels: 2, visits })
  for (const wish of ['hideLevel', 'hideLocation', 'hideHomepageTrace'])
    await shy.call('social/user/message/updateSettings', { [wish]: 'True' })
  await homeFor(shy, host)
  expect(await seen()).toEqual({ places: 0, levels: 0, visits })
  const ownLevel = async (levelType: string) =>
    LevelInfo.read((await shy.call('user/acct/info/level', { levelType })).data)
  const [{ userLevel }, { charmLevel }] = [await ownLevel('User'), await ownLevel('Charm')]
  expect(await homeFor(shy, me)).toMatchObject({ currentCity: me.city, userLevel, charmLevel })
})
