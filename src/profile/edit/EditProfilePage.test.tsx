// @vitest-environment happy-dom
import { cleanup, fireEvent, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { logIn, takePhone, world } from '~/im/testMessaging'
import * as picker from '~/media/pictures/pickImages'
import * as covers from '~/media/upload/uploadCover'
import { TransportError } from '~/net/TransportError'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import EditProfilePage from './EditProfilePage'

const saved: object[] = []
const answer = (code: string) => ({ statusCode: code, statusDesc: `选${code}` })
const question = { statusDesc: '选A', statusCode: 'A', statusList: [answer('A'), answer('B'), answer('C')] }
const city = (cityId: number, province: string) => ({
  cityId,
  city: `城${cityId}`,
  province,
  provinceOrderNum: 1,
})

beforeEach(async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  saved.length = 0
  world.answers.set('editBasic', () => ({
    ...{
      liveInfo: question,
      houseInfo: question,
      carInfo: question,
      picList: [{ coverPic: 'a', logId: 12 }],
    },
    ...{ homeTown: { homeTownCity: '城1', homeTownProvince: '浙江', homeTownId: 1 } },
    profession: { professionId: 1, professionName: '医生', incomeText: '少' },
  }))
  const professionList = [1, 2].map((professionId) => ({ professionId, professionName: `职${professionId}` }))
  world.answers.set('initProfession', () => ({
    professionConfigList: [{ professionTypeText: '医疗', professionList }],
    incomeConfigList: [
      { incomeCode: 'I1', incomeText: '少' },
      { incomeCode: 'I2', incomeText: '多' },
    ],
  }))
  world.answers.set('initHomeTown', () => ({
    cityConfigList: [city(1, '浙江'), city(2, '浙江'), city(3, '浙江')],
  }))
  for (const name of ['update', 'saveHomeTown', 'saveProfession', 'saveSchool', 'updateCover']) {
    world.answers.set(name, (body) => void saved.push({ [name]: body }))
  }
  await drawPage(<EditProfilePage />)
})

/** Turns the last wheel of the picker in front by one row. */
function turn() {
  const wheel = screen.getAllByRole('spinbutton').at(-1)!
  wheel.scrollTop += 44
  fireEvent.scroll(wheel)
}

test.each([
  [/^家乡/, { saveHomeTown: { cityId: 2 } }],
  [/^职业/, { saveProfession: { professionId: 2 } }],
  [/^年收入/, { saveProfession: { professionId: 1, income: 'I2' } }],
  [/^居住情况/, { update: { liveStatus: 'B' } }],
  [/^购房情况/, { update: { houseStatus: 'B' } }],
  [/^购车情况/, { update: { carStatus: 'B' } }],
])('what is chosen in the row %s is saved there', async (row, request) => {
  await tap(row)
  turn()
  await tap('确认')
  expect(saved).toEqual([request])
})

test.each([
  [/^昵称/, { nickname: '小满' }, /小满/],
  [/^标签/, { tagInfo: { tagList: ['爬山'], totalCount: 9 } }, /已选1/],
])('whoever goes back after a lost answer finds in the row %s what was saved', async (row, profile, seen) => {
  world.answers.set('editBasic', () => profile)
  await tap(row)
  screen.getByRole('button', { name: seen })
})

test('whoever has only looked at their name can tap the next row at once', async () => {
  world.answers.set('editBasic', () => new Promise(() => {}))
  await tap(/^昵称/)
  await tap(/^购房情况/)
  turn()
  await tap('确认')
  expect(saved).toEqual([{ update: { houseStatus: 'B' } }])
})

test('another photo takes the place of the tapped one', async () => {
  vi.spyOn(picker, 'pickOneImage').mockResolvedValue('b.jpg')
  vi.spyOn(covers, 'uploadCover').mockResolvedValue('key')
  await tap('第1张照片')
  await tap('替换')
  expect(saved).toEqual([{ updateCover: { coverPic: 'key', logId: 12 } }])
})

test('without an answer nothing is called missing', async () => {
  expect(screen.getByRole('button', { name: /^昵称/ }).textContent).toContain('未完成')
  cleanup()
  world.answers.set('editBasic', () => {
    throw new TransportError('connectionError')
  })
  await drawPage(<EditProfilePage />)
  await pass()
  const rows = screen.getAllByRole('button').map(({ textContent }) => textContent)
  expect(rows).toContain('昵称')
  expect(rows.filter((text) => /未|已/.test(text))).toEqual([])
})

test.each([
  ['refused meanwhile', { voiceStatus: 'Refuse', remark: '有杂音' }, '由于有杂音，请重新录制', []],
  ['still in its review', { voiceStatus: 'Wait' }, '审核中', ['语音签名正在审核中']],
  ['unknown, since the service is silent', null, '审核中', ['加载失败，请稍后重试']],
])('of a voice sign the user reads at a tap that it is %s', async (_, voice, seen, toasts) => {
  cleanup()
  const voiceUrl = 'a.mp3'
  world.answers.set('editBasic', () => ({ voice: { voiceStatus: 'Wait', voiceUrl } }))
  await drawPage(<EditProfilePage />)
  world.answers.set('editBasic', () => {
    if (!voice) throw new TransportError('connectionError')
    return { voice: { ...voice, voiceUrl } }
  })
  await tap(/^语音签名/)
  screen.getByText(seen)
  expect(world.toast.mock.calls.flat()).toEqual(toasts)
})
