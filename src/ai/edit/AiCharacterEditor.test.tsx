// @vitest-environment happy-dom
import { act } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { pageStack } from '~/navigation/navigation'
import { leftPickers } from '~/platform/leftPickers'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { AiHallRobot, AiTagsData } from '../models/AiHallRobot'
import { AiCharacterEditor } from './AiCharacterEditor'

let give = (_key: string) => {}
const pick = vi.hoisted(() => vi.fn(async () => 'a.png'))
vi.mock('~/media/pictures/pickImages', () => ({ pickOneImage: pick }))
vi.mock('~/media/upload/uploadCover', () => ({
  uploadCover: () => new Promise<string>((resolve) => (give = resolve)),
}))

async function change() {
  await takePhone()
  await logIn()
  const covers = Array.from({ length: 7 }, (_, id) => ({ coverPic: 'c', coverId: id + 1 }))
  const answers = { headPic: 'a', nickName: '小雪', sex: 'Female', birthday: '1999-03-05', voiceId: 'v1' }
  const more = { profession: '教练', education: 'Master', robotAreYou: '同桌', intro: '雪', prologue: '你好' }
  const tags = { character: '温柔', speakStyle: '幽默' }
  const robot = AiHallRobot.read({ robotId: 1_000_000_020, coverList: covers, ...answers, ...more, ...tags })
  await drawPage(<AiCharacterEditor choices={{ tags: AiTagsData.missing, voices: [], robot }} />)
}

test('a companion is saved once the pictures that its maker has added are there', async () => {
  const onBack = vi.spyOn(pageStack, 'onBack')
  await change()
  const saved: string[] = []
  for (const name of ['updateCover', 'edit']) world.answers.set(name, () => void saved.push(name))
  await tap('添加照片')
  await tap('完成')
  expect(saved).toEqual([])
  // Whoever goes back now would lose them.
  await act(async () => void onBack.mock.lastCall?.[1]())
  await pass()
  await tap('继续编辑')
  await act(async () => give('key'))
  await pass()
  await tap('完成')
  expect(saved).toEqual(['updateCover', 'edit'])
})

test('where the browser keeps silent about a picker that was left, the next tap on a place opens it again', async () => {
  await change()
  const picker = { openedAt: performance.now() }
  pick.mockClear().mockImplementationOnce(() => new Promise(() => leftPickers.add(picker)))
  await tap('添加照片')
  await tap('添加照片')
  leftPickers.clear()
  expect(pick).toHaveBeenCalledTimes(2)
})
