// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { logIn, takePhone } from '~/im/testMessaging'
import { addTouchActions } from '~/navigation/touchActions'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { CommonDialogMsgBean } from '../events/noticeEvents'
import { queueServerNotice } from './queueServerNotice'

const followed = vi.fn()
addTouchActions({ Recharge: followed })

test.each([
  [false, '去看看', 1],
  [false, '算了', 0],
  [true, '算了', 1],
  [true, '去看看', 0],
])(
  'a dialog of the service starts its action by one button alone: %s, "%s"',
  async (clickCancel, button, times) => {
    followed.mockClear()
    await takePhone()
    await logIn()
    await drawPage(null)
    const texts = { title: '优惠', confirmBtnText: '去看看', cancelBtnText: '算了' }
    const action = { touchType: 'Recharge', touchValue: 'a', clickCancel }
    queueServerNotice(CommonDialogMsgBean.make({ ...texts, ...action }))
    await pass(1000)
    await tap(button)
    expect(followed).toHaveBeenCalledTimes(times)
  },
)
