// @vitest-environment happy-dom
import { act, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { userScope } from '~/core/userScope'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { LiveGiftDto } from '../models/GiftInfoBeans'
import { openRebateGiftDialog } from './RebateGiftDialog'
import { openReturnGiftDialog } from './ReturnGiftDialog'

const gift = { chatGiftId: 3, giftName: '玫瑰', beans: 52 }
const rebate = { id: '1', giverId: '8', awardBeans: 5, gift: LiveGiftDto.make(gift) }

test.each([
  ['回赠礼物', () => openReturnGiftDialog('8', 3)],
  ['恭喜获得金币', () => openRebateGiftDialog(rebate, userScope.signal)],
])(
  '"%s" returns one piece for the price that stands there, and for no tap that was meant for what lay below',
  async (name, open) => {
    await takePhone({ users: { t7: '7' } })
    await logIn()
    const sent: object[] = []
    world.answers.set('gift', () => gift)
    world.answers.set('sendGift', (form) => {
      sent.push(form)
      return { beans: 40 }
    })
    await drawPage(null)
    await act(async () => void open())
    await pass()
    expect(screen.getByRole('dialog', { name }).textContent).toMatch(/玫瑰x1.*52金币/)
    await tap('给Ta回礼')
    await tap('关闭')
    expect(sent).toEqual([])
    await pass()
    await tap('给Ta回礼')
    expect(sent).toMatchObject([{ friendId: 8, chatGiftId: 3, count: 1, sourceType: 'RebateGift' }])
  },
)
