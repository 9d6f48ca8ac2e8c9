// @vitest-environment happy-dom
// First: it puts stand-ins in the place of modules that the others load.
import '~/im/testMessaging'

import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ChatQuoteInfo } from '~/im/models/ChatBusinessInfo'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { LayerHost } from '~/ui/LayerHost'
import { closeTopLayer } from '~/ui/layers'
import { openGiftPanel } from './GiftPanel'
import { giftPanelNotifierFor } from './GiftPanelNotifier'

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
afterEach(() => {
  act(() => void closeTopLayer())
  cleanup()
})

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

  // The gift of before may stand on a page that is out of sight.
  act(() => void closeTopLayer())
  await pass()
  await act(async () => void openGiftPanel('8', {}))
  await pass()
  expect(button('赠送').disabled).toBe(true)
})

test('a gift whose answer is lost is asked for again by the same message, which goes out once', async () => {
  const ids: string[] = []
  const lose = () => {
    throw new TransportError('receiveTimeout')
  }
  world.answers.set('sendGift', ({ localMsgId }: { localMsgId?: string }) => {
    ids.push(localMsgId ?? '')
    return ids.length === 2 ? { beans: 40 } : lose()
  })
  const panel = giftPanelNotifierFor('8')
  await act(async () => void openGiftPanel('8', {}))
  await pass()
  await tap(/礼物2号/)
  await tap('赠送')
  expect([ids.length, new Set(ids).size, panel.state.beans, world.toast.mock.calls]).toEqual([2, 1, 40, []])
  const sent = () => world.engine.sent.length
  expect(sent()).toBe(1)

  // While nothing comes through, the user is told that nobody knows; his next tap is about the same gift.
  const list = world.answers.get('giftsInfo')!
  world.answers.set('giftsInfo', lose)
  await tap('赠送')
  expect([ids.length, world.toast.mock.calls.flat()]).toEqual([
    3,
    ['网络不稳定，礼物可能已送出，请核对金币余额后再试'],
  ])
  world.answers.set('giftsInfo', list)
  world.answers.set('sendGift', accept)
  await tap('赠送')
  expect([asked, sent()]).toMatchObject([[{ localMsgId: ids[2] }], 2])
})
