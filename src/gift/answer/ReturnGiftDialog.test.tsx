// @vitest-environment happy-dom
import { act, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { openReturnGiftDialog } from './ReturnGiftDialog'

test('a gift is returned with one piece, for the price that stands there', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  const sent: object[] = []
  world.answers.set('gift', () => ({ chatGiftId: 3, giftName: '玫瑰', beans: 52 }))
  world.answers.set('sendGift', (form) => {
    sent.push(form)
    return { beans: 40 }
  })
  await drawPage(null)
  await act(async () => void openReturnGiftDialog('8', 3))
  await pass()
  expect(screen.getByRole('dialog').textContent).toMatch(/玫瑰x1.*52金币/)
  await tap('给Ta回礼')
  expect(sent).toMatchObject([{ friendId: 8, chatGiftId: 3, count: 1, sourceType: 'RebateGift' }])
})
