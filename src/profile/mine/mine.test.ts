import { expect, test } from 'vitest'
import { mineServiceRows } from './mineServiceRows'
import { normalizeMineSignIn, UserDetailInfo } from './UserDetailInfo'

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
  expect(titles({ userBasic: { sex: 'Male' } })).toEqual(['等级中心', '客服中心', '设置'])
  expect(
    titles({
      userBasic: { sex: 'Female' },
      signInInfo: {},
      userScoreUrl: 'https://a/',
      operationCustomInfo: { userType: 'Manager' },
    }),
  ).toEqual(['签到奖励', '举报中心', '等级中心', '社交礼仪分', '推荐人消息', '客服中心', '设置'])
})
