import { expect, test } from 'vitest'
import { PersonalInfo } from './PersonalInfo'
import { basicFacts, userHomeFacts, userHomeSubLine } from './userHomeFacts'

test('reads what the service writes, and nothing of a wrong type', () => {
  const info = PersonalInfo.read({
    age: -1.5,
    vip: 'TRUE',
    realName: 'yes',
    black: 2,
    nickname: 'a\ud800b',
    picList: ['\udc00'],
    voice: { voiceUrl: 'c\ud800', length: 6 },
    isSelf: true,
  })
  expect(info).toMatchObject({
    age: -1,
    vip: true,
    realName: false,
    black: true,
    nickname: 'a\ufffdb',
    picList: ['\ufffd'],
    voice: { voiceUrl: 'c\ufffd', length: 6 },
    isSelf: false,
    seeMaxCoverNum: -1,
    userLevel: null,
    homeTown: null,
  })
  for (const wrong of [{ nickname: 1 }, { age: '12' }, { tagList: [3] }, { voice: [] }, { picList: {} }]) {
    expect(() => PersonalInfo.read(wrong)).toThrow()
  }
})

test('its written form reads back the same, without what only the app knows', () => {
  const info = PersonalInfo.make({ vip: true, isSelf: true })
  const json = PersonalInfo.write(info)
  expect([json.vip, json.userLevel, 'isSelf' in json]).toEqual(['True', null, false])
  expect(PersonalInfo.equal(PersonalInfo.read(json), info)).toBe(false)
  expect(PersonalInfo.equal({ ...PersonalInfo.read(json), isSelf: true }, info)).toBe(true)
})

test('facts that are unknown are left out', () => {
  const facts = (json: object) => userHomeFacts(PersonalInfo.read(json)).map(({ value }) => value)
  expect(facts({ userId: 7 })).toEqual(['7'])
  const person = {
    userId: 7,
    sex: 'FEMALE',
    age: 30,
    marriageStatus: ' Divorce ',
    schoolInfo: { educationCode: 'Master' },
    currentCity: '杭州',
  }
  expect(facts(person)).toEqual(['7', '女', '30岁', '离异', '硕士', '杭州'])
  expect(userHomeSubLine(PersonalInfo.read(person))).toBe('杭州 · 30岁 · 离异')

  // The `nolo` edition shows "男" where the sex is unknown.
  const basics = (json: object) => basicFacts(PersonalInfo.read(json)).map(({ value }) => value)
  expect(basics({ userId: 7, sex: 'unknown' })).toEqual(['7', '男'])
})
