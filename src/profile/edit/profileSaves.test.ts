import { expect, test, vi } from 'vitest'
import { profileApi } from '../profileApi'
import { EditableProfile, EditHomeTown, EditProfession, EditSchoolInfo } from './EditableProfile'
import { buildCityPickerItems, CityOption, HomeTownConfig } from './profileOptions'
import { type ProfileSave, profileSaves } from './profileSaves'

const now = EditableProfile.make({
  birthday: '1995-03-07',
  schoolInfo: EditSchoolInfo.make({ educationCode: 'Master' }),
  profession: EditProfession.make({ professionId: 7, professionName: '花艺师', incomeText: '1-2万' }),
  homeTown: EditHomeTown.make({ homeTownId: 3 }),
})
const income = (incomeText: string) => ({ incomeCode: 'I4', incomeText })
const city = (cityId: number) => CityOption.make({ cityId })
const profession = (professionId: number) => ({ professionId, professionName: '' })

test.each<[string, ProfileSave | string | null, keyof typeof profileApi, object]>([
  [
    'birthday',
    profileSaves.birthday(now, new Date(2001, 2, 7)),
    'requestProfileUpdate',
    { birthday: '2001-03-07' },
  ],
  [
    'a status, also the present one',
    profileSaves.status('carStatus', { statusCode: 'None', statusDesc: '' }),
    'requestProfileUpdate',
    { carStatus: 'None' },
  ],
  ['education', profileSaves.education(now, 'Doctor'), 'requestSaveSchool', { education: 'Doctor' }],
  [
    'profession, also the present one',
    profileSaves.profession(profession(7)),
    'requestSaveProfession',
    { professionId: 7 },
  ],
  [
    'income, beside the profession',
    profileSaves.income(now, income('3-5万')),
    'requestSaveProfession',
    { professionId: 7, income: 'I4' },
  ],
  ['home town', profileSaves.homeTown(now, city(9)), 'requestSaveHomeTown', { cityId: 9 }],
  ['a first picture', profileSaves.cover('key', null), 'requestUpdateCover', { coverPic: 'key' }],
  ['another picture', profileSaves.cover('key', 5), 'requestUpdateCover', { coverPic: 'key', logId: 5 }],
  ['no picture', profileSaves.deleteCover(5), 'requestUpdateCover', { logId: 5 }],
])('sends %s', async (_, save, request, body) => {
  const sent = vi.spyOn(profileApi, request).mockResolvedValue(null as never)
  if (save === null || typeof save === 'string') return expect.unreachable()
  await save.send()
  expect(sent).toHaveBeenCalledExactlyOnceWith(body)
})

test('what the profile says already is not sent, and what can’t be is explained', () => {
  expect([
    profileSaves.birthday(now, new Date(1995, 2, 7)),
    profileSaves.education(now, 'Master'),
    profileSaves.income(now, income('1-2万')),
    profileSaves.homeTown(now, city(3)),
  ]).toEqual([null, null, null, null])
  expect([
    profileSaves.profession(undefined),
    profileSaves.profession(profession(0)),
    profileSaves.income(EditableProfile.missing, income('1-2万')),
    profileSaves.homeTown(now, city(0)),
  ]).toEqual(['未找到对应的职业', '未找到对应的职业', '请先选择职业', '未找到对应的城市'])
})

test('a broken block of the profile spoils no other, and the album has all its places', () => {
  const profile = EditableProfile.read({
    nickname: 5,
    voice: 'none',
    homeTown: 3,
    liveInfo: { statusList: ['x', { statusCode: 'A' }] },
    headRealPeople: 2,
    realName: '1',
    picList: [{ coverPic: 'a', logId: '12' }, 'broken'],
  })
  expect(profile).toMatchObject({
    nickname: '5',
    voice: null,
    homeTown: EditHomeTown.missing,
    headRealPeople: false,
    realName: true,
  })
  expect(profile.picList.map(({ coverPic, logId }) => [coverPic, logId])).toEqual([
    ['a', 12],
    ...Array(7).fill(['', null]),
  ])
  expect(EditableProfile.read('nothing').picList).toHaveLength(8)
})

test('each province stands once, with its cities', () => {
  const cityOf = (province: string, provinceOrderNum: number, name: string) => ({
    city: name,
    cityId: 1,
    province,
    provinceOrderNum,
  })
  const config = HomeTownConfig.make({
    cityConfigList: [cityOf('浙江', 2, '杭州'), cityOf('上海', 1, '上海'), cityOf('浙江', 2, '宁波')],
  })
  expect(
    buildCityPickerItems(config).map(({ label, children }) => [label, children.map((one) => one.label)]),
  ).toEqual([
    ['上海', ['上海']],
    ['浙江', ['杭州', '宁波']],
  ])
})
