import { currentEdition } from '~/core/editions'
import { UserSettings } from '~/settings/userSettings'
import { companions, men, women } from './humans'
import type { Person, Sex } from './Person'
import { SeededRandom } from './random'
import { allTags, withoutOpposites } from './tags'

/** The users who can log in from the start, with a complete profile. */
export const demoAccounts = [
  {
    phone: '13800000001',
    nickname: '林小满',
    sex: 'Female',
    city: '杭州',
    profession: '插画师',
    signature: '画画、养猫、慢跑，周末想去看海',
  },
  {
    phone: '13800000002',
    nickname: '陈屿',
    sex: 'Male',
    city: '上海',
    profession: '软件工程师',
    signature: '会做饭的程序员，正在学冲浪',
  },
  {
    phone: '13800000003',
    nickname: '苏晚晴',
    sex: 'Female',
    city: '成都',
    profession: '中学老师',
    signature: '下课以后，想和有趣的人聊聊天',
  },
  {
    phone: '13800000004',
    nickname: '周远',
    sex: 'Male',
    city: '广州',
    profession: '建筑师',
    signature: '喜欢老房子、黑胶和长长的散步',
  },
] as const

/** The account that speaks for the app. */
export const OFFICIAL = 10_000
const FIRST_HUMAN = 10_001
const FIRST_DEMO = 10_901
/** The first id of an AI companion. The app takes ids from here to 1,100,000,000 for companions. */
export const FIRST_COMPANION = 1_000_000_001

const MINUTE = 60_000
const YEAR = 365.25 * 24 * 60 * MINUTE

const places: readonly (readonly [province: string, city: string])[] = [
  ['上海', '上海'],
  ['北京', '北京'],
  ['浙江', '杭州'],
  ['浙江', '宁波'],
  ['四川', '成都'],
  ['广东', '广州'],
  ['广东', '深圳'],
  ['江苏', '南京'],
  ['江苏', '苏州'],
  ['湖北', '武汉'],
  ['湖南', '长沙'],
  ['陕西', '西安'],
  ['重庆', '重庆'],
  ['福建', '厦门'],
  ['山东', '青岛'],
  ['云南', '昆明'],
  ['辽宁', '大连'],
  ['天津', '天津'],
]
const educations = ['专科', '本科', '本科', '本科', '硕士', '硕士']
const incomes = ['5-8千', '8千-1万', '1-2万', '1-2万', '2-3万', '3-5万']
const marriages = ['单身', '单身', '单身', '离异']

/** Makes the people of the service: the same at each start, only their ages move with the year. */
export function seedPeople(now: number): Person[] {
  const random = new SeededRandom(2024)
  const human = (
    id: number,
    sex: Sex,
    [nickname, profession, signature]: readonly [string, string, string],
  ) => {
    const [province, city] = random.pick(places)
    const online = random.chance(0.55)
    const days = random.between(22 * 366, 44 * 365)
    // Nobody has a second degree, or is divorced, soon after school.
    const isYoung = days < 28 * 366
    return {
      ...blankPerson(id, null, now),
      hasPast: true,
      regComplete: true,
      nickname,
      sex,
      profession,
      signature,
      birthday: dayBefore(now, days),
      photos: Array.from({ length: random.between(2, 6) }, (_, i) => photoKey(id, i + 1)),
      province,
      city,
      hometown: random.pick(places)[1],
      height: sex === 'Male' ? random.between(168, 188) : random.between(155, 174),
      education: random.pick(isYoung ? educations.slice(0, 4) : educations),
      income: random.pick(incomes),
      marriage: random.pick(isYoung ? marriages.slice(0, 3) : marriages),
      tags: withoutOpposites(random.sample(allTags, random.between(3, 7))),
      vip: random.chance(0.3),
      realPerson: random.chance(0.7),
      realName: new SeededRandom(id).chance(0.6),
      level: random.between(1, 30),
      messagePrice: null,
      voicePrice: random.pick([50, 80, 100, 120]),
      videoPrice: random.pick([150, 200, 260, 300]),
      takesVoiceCalls: true,
      takesVideoCalls: true,
      online,
      lastSeen: online ? now : now - random.between(5, 3 * 24 * 60) * MINUTE,
      chatty: random.chance(0.6),
    } satisfies Person
  }

  const people: Person[] = []
  // Women and men in turn, so that a list of neighbouring ids is mixed.
  for (let i = 0; i < Math.max(women.length, men.length); i++) {
    const woman = women[i]
    const man = men[i]
    if (woman) people.push(human(FIRST_HUMAN + people.length, 'Female', woman))
    if (man) people.push(human(FIRST_HUMAN + people.length, 'Male', man))
  }
  demoAccounts.forEach((demo, i) => {
    const [province, city] = places.find(([, name]) => name === demo.city) ?? ['', demo.city]
    people.push({
      ...human(FIRST_DEMO + i, demo.sex, [demo.nickname, demo.profession, demo.signature]),
      phone: demo.phone,
      // The app covers the picture of people without a checked name in video calls.
      realName: true,
      province,
      city,
      online: false,
      // A real person sits before the screen, and answers there.
      chatty: false,
    })
  })
  companions.forEach(([nickname, sex, signature], i) => {
    people.push({
      ...human(FIRST_COMPANION + i, sex, [nickname, 'AI伙伴', signature]),
      kind: 'ai',
      province: '',
      city: '',
      online: true,
      lastSeen: now,
      chatty: true,
      vip: false,
      realPerson: false,
      realName: false,
    })
  })
  people.push({
    ...blankPerson(OFFICIAL, null, now),
    kind: 'official',
    hasPast: true,
    regComplete: true,
    nickname: `${currentEdition().name}小助手`,
    sex: 'Female',
    profession: '官方账号',
    signature: '有问题随时问我',
    realPerson: true,
    online: true,
    chatty: true,
  })
  return people
}

/** A new user, whose first profile is still to be filled in. */
export function blankPerson(id: number, phone: string | null, now: number): Person {
  return {
    id,
    kind: 'human',
    phone,
    onlyFor: null,
    hasPast: false,
    regComplete: false,
    nickname: '',
    sex: 'Male',
    birthday: dayBefore(now, Math.round((25 * YEAR) / (24 * 60 * MINUTE))),
    headPic: headKey(id),
    photos: [],
    province: '',
    city: '',
    hometown: '',
    position: null,
    height: 0,
    profession: '',
    education: '',
    income: '',
    marriage: '',
    signature: '',
    tags: [],
    vip: false,
    realPerson: false,
    realName: false,
    level: 1,
    wishes: UserSettings.make({ showChatUp: true, personality: true }),
    messagePrice: null,
    voicePrice: 100,
    videoPrice: 200,
    takesVoiceCalls: true,
    takesVideoCalls: true,
    online: false,
    lastSeen: now,
    chatty: false,
  }
}

const headKey = (id: number) => `people/${id}/head.jpg`
const photoKey = (id: number, number: number) => `people/${id}/photo-${number}.jpg`

function dayBefore(now: number, days: number): string {
  return new Date(now - days * 24 * 60 * MINUTE).toISOString().slice(0, 10)
}
