import { afterEach, expect, test } from 'vitest'
import { setEditionCode } from '~/core/editions'
import { SignInInfo, signInStreak } from '~/wallet/signIn/SignInInfo'
import { assets } from '../../../art/assets.mjs'
import { mineLook } from './mineLook'
import { mineServiceRows } from './mineServiceRows'
import { normalizeMineSignIn, UserDetailInfo } from './UserDetailInfo'

afterEach(() => setEditionCode('common'))

const strip = (nowDayIndex: number, nowDaySigned: boolean) =>
  normalizeMineSignIn(
    UserDetailInfo.read({
      signInInfo: {
        nowDayIndex,
        nowDaySigned,
        signDetailList: [1, 2, 3].map((dayIndex) => ({
          dayIndex,
          tips: `第${dayIndex}天`,
          currentIndex: 'True',
        })),
      },
    }),
  ).signInInfo?.signDetailList.map(({ currentIndex, tips }) => (currentIndex ? `>${tips}` : tips))

test('the sign-in strip marks today and the next award', () => {
  expect(strip(2, false)).toEqual(['第1天', '>今日领', '第3天'])
  expect(strip(2, true)).toEqual(['第1天', '>第2天', '明日领'])
  expect(strip(3, true)).toEqual(['第1天', '第2天', '>第3天'])
  const without = UserDetailInfo.read({ signInInfo: { nowDayIndex: 1 } })
  expect(normalizeMineSignIn(without)).toBe(without)
})

test('a number is taken for the id, but not for a name', () => {
  const info = UserDetailInfo.read({ userBasic: { userId: 10086 }, visitInfo: { visitCnt: 3.9 } })
  expect([info.userBasic?.userId, info.visitInfo?.visitCnt, info.vipInfo]).toEqual(['10086', 3, null])
  expect(() => UserDetailInfo.read({ userBasic: { nickname: 5 } })).toThrow('nickname')
})

test('each user sees the services that concern them', () => {
  const titles = (json: object) => mineServiceRows(UserDetailInfo.read(json)).map(({ title }) => title)
  const woman = { userBasic: { sex: 'Female' }, signInInfo: {}, userScoreUrl: 'https://a/' }
  const lookedAfterBy = (userType: string) => ({ ...woman, operationCustomInfo: { userType } })
  expect(titles({ userBasic: { sex: 'Male' } })).toEqual(['等级中心', '客服中心', '设置'])
  expect(titles(lookedAfterBy('Manager'))).toEqual([
    ...['签到奖励', '举报中心', '等级中心', '社交礼仪分'],
    ...['推荐人消息', '客服中心', '设置'],
  ])

  setEditionCode('nolo')
  const usual = ['举报中心', '等级中心', '社交礼仪分']
  expect(titles(lookedAfterBy('Manager'))).toEqual([...usual, '推荐人消息', '客服中心', '设置'])
  expect(titles(lookedAfterBy('Guild'))).toEqual([...usual, '客服中心', '设置'])
  expect(titles(lookedAfterBy(''))).toEqual([...usual, '客服中心', '设置'])
})

test.each(['common', 'nolo'])('each service has a picture in the edition %s', (edition) => {
  setEditionCode(edition)
  const rows = ['', 'Manager'].flatMap((userType) =>
    mineServiceRows(
      UserDetailInfo.read({
        ...{ userBasic: { sex: 'Female' }, signInInfo: {}, userScoreUrl: 'https://a/' },
        operationCustomInfo: { userType },
      }),
    ),
  )
  const pictures = rows.map(({ icon }) => mineLook().picture(`icon_mine_${icon}.png`))
  expect(pictures.filter((name) => !(name in assets))).toEqual([])
})

test('nobody has signed in on fewer than no days', () => {
  const streak = (nowDayIndex: number, nowDaySigned: boolean) =>
    signInStreak(SignInInfo.make({ nowDayIndex, nowDaySigned }))
  expect([streak(0, false), streak(1, false), streak(3, false), streak(3, true)]).toEqual([0, 0, 2, 3])
})
