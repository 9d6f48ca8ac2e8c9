// @vitest-environment happy-dom
import { fireEvent, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { showFilterSheet } from './showFilterSheet'

test('the ages are saved only once the user has seen or chosen them', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  const saved: object[] = []
  world.answers.set('saveSearchConfig', (ages) => void saved.push(ages))
  let answer = (_: object) => {}
  world.answers.set('searchConfig', () => new Promise<object>((resolve) => (answer = resolve)))
  await drawPage(null)
  const open = async () => {
    void showFilterSheet()
    await pass()
  }
  await open()
  await tap('竖列', 'radio')
  await tap('确定')
  expect([saved, screen.queryByRole('dialog')]).toEqual([[], null])

  await open()
  answer({ minAge: 30, maxAge: 45 })
  await pass()
  fireEvent.change(screen.getByLabelText('最小年龄'), { target: { value: '32' } })
  await tap('确定')
  expect(saved).toEqual([{ minAge: 32, maxAge: 45 }])
})
