// @vitest-environment happy-dom
// First: it puts stand-ins in the place of modules that the others load.

import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ChatQuoteInfo } from '~/im/models/ChatBusinessInfo'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { ApiError } from '~/net/ApiError'
import { LayerHost } from '~/ui/LayerHost'
import { openGiftPanel } from './GiftPanel'

const pass = (ms = 300) => act(() => vi.advanceTimersByTimeAsync(ms))
const button = (name: string | RegExp) => screen.getByRole<HTMLButtonElement>('button', { name })
const tap = async (name: string | RegExp) => {
  await act(async () => button(name).click())
  await pass()
}
const names = () => screen.getAllByRole('button').map(({ textContent }) => textContent)

const gift = (chatGiftId: number, fields = {}) => ({ chatGiftId, giftName: `礼物${chatGiftId}号`, ...fields })
const counts = [10, 0, 99].map((countValue) => ({ countValue, countName: `${countValue}个` }))
let asked: unknown[]
const accept = (body: object) => {
  asked.push(body)
  return { beans: 40, alertMsg: '已送达' }
}

beforeEach(async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  asked = []
  const list = [gift(1, { countItemList: counts }), ...Array.from({ length: 8 }, (_, at) => gift(at + 2))]
  world.answers.set('giftsInfo', () => ({ beans: 50, giftGroupList: [{ giftList: list }] }))
  render(<LayerHost />)
})
afterEach(cleanup)

test('the chosen number of a gift is sent; the first that goes out carries the quote', async () => {
  const onQuoteSent = vi.fn()
  const quote = ChatQuoteInfo.make({ quoteType: 'Dynamic', postId: 4 })
  await act(async () => void openGiftPanel('8', { quote, onQuoteSent }))
  await pass()
  expect(button('赠送').disabled).toBe(true)
  await tap(/礼物1号/)
  await tap('数量 10')
  await tap('99 99个')
  await tap('数量 99')
  await tap('0 0个')

  world.answers.set('sendGift', () => {
    throw new ApiError(400, '礼物已下架')
  })
  await tap('赠送')
  expect([world.toast.mock.calls.flat(), onQuoteSent.mock.calls.length]).toEqual([['礼物已下架'], 0])

  world.answers.set('sendGift', accept)
  await tap('赠送')
  await tap(/礼物2号/)
  await tap('赠送')
  expect(asked).toMatchObject([
    { chatGiftId: 1, count: 99, quoteType: 'Dynamic', postId: 4 },
    { chatGiftId: 2, count: 1, quoteType: null, postId: null },
  ])
  expect([onQuoteSent.mock.calls.length, names().join()]).toEqual([1, expect.stringContaining('40去充值')])
  expect(world.toast).toHaveBeenLastCalledWith('已送达')
})
