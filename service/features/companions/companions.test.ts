import { expect, test, vi } from 'vitest'
import { AiHallListData, AiMyListData } from '~/ai/models/AiHallRobot'
import { phoneOf, testService } from '../../testService'
import { World } from '../../world'
import { refuseReviews } from '../verification/reviews'
import { type CharacterForm, companionStore } from './CompanionStore'
import { chatCardOffer, chatCards } from './chatCards'
import { companionAnswer } from './companionTalk'

const service = await testService()

async function loggedIn(phone: string) {
  return phoneOf(service, phone)
}

const say = (id: number, text: string, to = 7) => {
  const companion = service.world.person(id) ?? expect.fail()
  return companionAnswer(service.world, companion, to, { kind: 'text', text })
}
const [NUAN, XINGYE, ALI, GUYAN] = [1_000_000_001, 1_000_000_002, 1_000_000_003, 1_000_000_004]

test('companions answer to what was said, each in character, and remember it', () => {
  const toTired = [NUAN, XINGYE, ALI, GUYAN].map((id) => say(id, '今天加班好累'))
  expect(new Set(toTired).size).toBe(4)
  expect(say(NUAN, '豆包呢')).toContain('喵')
  expect(say(XINGYE, '给我看看星星')).toContain('天狼星')
  expect(say(NUAN, '我叫小雨')).toContain('小雨')
  expect(say(NUAN, '我最喜欢下雪天')).toContain('下雪天')
  expect(say(NUAN, '还记得我吗，我叫什么')).toMatch(/小雨.*下雪天/)
  // What one companion has been told, another does not know.
  expect(say(ALI, '我叫什么')).not.toContain('小雨')
  // A user who stays with a topic is led on, and no companion says the same twice in a row.
  const toSad = ['我今天有点难过', '嗯', '然后呢', '我今天有点难过'].map((text) => say(GUYAN, text))
  expect(toSad.every((answer, i) => answer !== '' && answer !== toSad[i - 1])).toBe(true)
  expect(say(GUYAN, '你是真人吗')).toContain('AI')
  expect(say(ALI, '你家里人都不懂我，我不想活了')).toContain('12356')
  expect(say(NUAN, `${'今天又下雨了。'.repeat(40)}我不想活了`)).toContain('12356')
  expect(say(ALI, '😀'.repeat(4000)).length).toBeLessThan(200)
})

const form: CharacterForm = {
  headPic: 'people/1/head.jpg',
  nickName: '阿雪',
  sex: 'Female',
  birthday: '2000-03-05',
  voiceId: 'warm-woman',
  profession: '滑雪教练',
  education: 'Master',
  voiceName: '温柔女声',
  marriageStatus: 'Single',
  hobby: '滑雪',
  robotRole: '',
  youAreRobot: '',
  robotFamily: '',
  character: '开朗',
  speakStyle: '元气满满',
  robotAreYou: '雪场搭子',
  robotDream: '滑遍所有雪山',
  intro: '她在雪里长大。',
  prologue: '走，滑雪去！',
}

test('a new companion is its maker’s alone until it is approved, and gone for all when it is deleted', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const store = companionStore(service.world)
  const owner = service.world.personByPhone('13800000001') ?? expect.fail()
  const id = store.create(owner, form)
  vi.advanceTimersByTime(60_000)
  const other = store.create(owner, { ...form, nickName: '阿冰' })
  vi.useRealTimers()

  const stranger = await loggedIn('13800000002')
  const ask = (path: string, body = {}) => stranger.call(`social/ai/robot/${path}`, body)
  const square = AiHallListData.read((await ask('list', { offset: 0 })).data)
  expect(square.list.map(({ robotId }) => robotId)).toContain(id)
  expect(square.list.map(({ robotId }) => robotId)).not.toContain(other)
  expect((await ask('robotInfo', { robotId: other })).code).toBe(2501)
  expect((await ask('delete', { robotId: id })).code).toBe(400)
  expect(say(id, '你的梦想是什么')).toContain('滑遍所有雪山')

  const maker = await loggedIn('13800000001')
  const mine = async () => AiMyListData.read((await maker.call('social/ai/robot/myRobots')).data).robotList
  expect((await mine()).map(({ robotStatusStr }) => robotStatusStr)).toEqual(['公开', '审核中'])
  expect((await maker.call('social/ai/robot/create', { ...form })).code).toBe(400)
  for (const _ of [1, 2]) expect((await maker.call('social/ai/robot/delete', { robotId: id })).code).toBe(200)
  expect((await mine()).length).toBe(1)
  const gone = { code: 2501, message: '该AI伙伴已下线' }
  expect(await ask('chat/sendMsg', { robotId: id, content: '在吗' })).toMatchObject(gone)
  expect(await ask('chat/sendGift', { robotId: id, chatGiftId: 1, count: 1 })).toMatchObject(gone)
  expect(await stranger.call('user/acct/info/homePage', { userId: id })).toMatchObject(gone)
  // Its maker doesn't escape a report about it.
  const report = { reportType: 'Porn', detail: '发低俗内容' }
  const codes = [id, id + 100].map(
    async (userId) => (await stranger.call('social/ai/report/create', { ...report, userId })).code,
  )
  expect(await Promise.all(codes)).toEqual([200, 2501])
})

test.each<[string, (store: ReturnType<typeof companionStore>, id: number) => void]>([
  ['it', (store, id) => store.edit(id, { ...form, headPic: 'people/2/head.jpg' })],
  ['its pictures', (store, id) => store.setCover(id, 0, 'people/2/photo1.jpg')],
])(
  'a companion that the review has refused is reviewed anew once its maker has corrected %s',
  (_, correct) => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    const world = new World()
    const store = companionStore(world)
    const id = store.create(world.personByPhone('13800000001') ?? expect.fail(), form)
    const review = (reason = '') => {
      refuseReviews(world, reason)
      vi.advanceTimersByTime(60_000)
      return [store.find(id)?.refusal, world.person(id)?.onlyFor === null]
    }
    expect(review('看不清正脸')).toEqual(['refused', false])
    correct(store, id)
    expect(store.find(id)?.refusal).toBe('reviewing')
    expect(review()).toEqual([null, true])
    vi.useRealTimers()
  },
)

test('each reason to refuse has its companion', async () => {
  const user = await loggedIn('13800000002')
  const write = async (robotId: number) =>
    (await user.call('social/ai/robot/chat/sendMsg', { robotId, content: '你好' })).code
  const codes = await Promise.all([13, 14, 15, 16, 17].map((n) => write(1_000_000_000 + n)))
  expect(codes).toEqual([1001, 200, 200, 2502, 1011])
})

test('a coupon lowers the price of one card, also for whoever has seen its last second', () => {
  let now = 1_800_000_000_000
  const world = new World(() => now)
  const me = world.personByPhone('13800000003') ?? expect.fail()
  const order = () => chatCardOffer(7102, { world, me, body: { robotId: NUAN } }) ?? expect.fail()
  chatCards(world).giveCoupon(me.id, NUAN)
  now += 15 * 60_000 + 5000
  expect(chatCards(world).plansFor(me.id, NUAN)[1]?.money).toBe(38)
  const [first, second] = [order(), order()]
  expect([first.yuan, second.yuan, second.isOver?.()]).toEqual([33, 33, false])
  first.deliver(world, me.id, 'AlipayApp')
  expect([second.isOver?.(), order().yuan, order().isOver?.() ?? false]).toEqual([true, 38, false])
})
