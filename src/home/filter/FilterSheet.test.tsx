// @vitest-environment happy-dom
import { fireEvent, screen } from '@testing-library/react'
import { beforeEach, expect, test } from 'vitest'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { drawPage, pass, pressBack, tap } from '~/testing/drawnPage'
import { homeLayoutTypeProvider, LIST } from '../homeLayout'
import { searchConfigProvider } from './SearchConfigNotifier'
import { showFilterSheet } from './showFilterSheet'

let saved: object[]
let answer: (ages: object) => void
beforeEach(async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  saved = []
  world.answers.set('saveSearchConfig', (ages) => void saved.push(ages))
  world.answers.set('searchConfig', () => new Promise<object>((resolve) => (answer = resolve)))
  await drawPage(null)
})

const open = async () => {
  void showFilterSheet()
  await pass()
}
const move = (name: string, value: number) =>
  fireEvent.change(screen.getByRole('slider', { name }), { target: { value } })

test('the ages are saved only once the user has seen or chosen them', async () => {
  await open()
  await tap('竖列', 'radio')
  await tap('确定')
  expect([saved, screen.queryByRole('dialog')]).toEqual([[], null])

  await open()
  answer({ minAge: 30, maxAge: 45 })
  await pass()
  move('最小年龄', 32)
  await tap('确定')
  expect(saved).toEqual([{ minAge: 32, maxAge: 45 }])
})

test('rows can be chosen although they are marked already', async () => {
  await open()
  await tap('横排', 'radio')
  expect(homeLayoutTypeProvider().state).toBe(LIST)
})

test('ages that the user has set stay when the saved ones come, and one thumb cannot pass the other', async () => {
  await open()
  move('最大年龄', 30)
  answer({ minAge: 40, maxAge: 45 })
  await pass()
  screen.getByText('18～30')
  move('最小年龄', 44)
  screen.getByText('30～30')
  move('最小年龄', 22)
  await tap('确定')
  expect(saved).toEqual([{ minAge: 22, maxAge: 30 }])
})

test('both thumbs at the end of the scale can be parted again with a finger', async () => {
  await open()
  answer({ minAge: 50, maxAge: 50 })
  await pass()
  const heightOf = (name: string) => Number(screen.getByRole('slider', { name }).style.zIndex)
  expect(heightOf('最小年龄')).toBeGreaterThan(heightOf('最大年龄'))
  move('最小年龄', 18)
  move('最大年龄', 18)
  expect(heightOf('最大年龄')).toBeGreaterThan(heightOf('最小年龄'))
})

test('ages that are saved, though their answer was lost, count as saved', async () => {
  await open()
  move('最大年龄', 30)
  world.answers.set('saveSearchConfig', (ages) => {
    if (saved.push(ages) === 1) throw new TransportError('badResponse', { status: 502 })
  })
  await tap('确定')
  expect([world.toast.mock.calls, screen.queryByRole('dialog')]).toEqual([[], null])
  expect(searchConfigProvider().state).toEqual({ min: 18, max: 30 })
})

test('whoever has closed the sheet by then still reads that the ages were not saved', async () => {
  let refuse = (_: Error) => {}
  world.answers.set('saveSearchConfig', () => new Promise((_, reject) => (refuse = reject)))
  await open()
  move('最大年龄', 30)
  await tap('确定')
  await pressBack()
  refuse(new ApiError(400, '系统繁忙'))
  await pass()
  expect(world.toast.mock.calls.flat()).toContain('保存失败: 系统繁忙')
})
