// @vitest-environment happy-dom
import { cleanup, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { logIn, takePhone } from '~/im/testMessaging'
import { drawPage } from '~/testing/drawnPage'
import { CallUser, NetCallBean, VideoMaskInfo } from '../models/NetCallBean'
import { callProvider } from '../state/CallProvider'
import { CallPicture } from './CallPicture'

const ME = 7
const cover = (maskUserId: number) => VideoMaskInfo.make({ maskUserId, show: 'T', title: '画面违规' })

test.each([
  ['the other party is covered', { maskInfo: cover(8) }, {}, '画面违规', '我的画面'],
  ['the user is covered', { maskInfo: cover(ME) }, {}, '等待对方加入', '画面违规'],
  ['the other party has no proven name', {}, { realUser: false }, '对方未实名认证无法显示画面', '我的画面'],
  ['the user has no proven name', { realUser: false }, {}, '等待对方加入', '未实名认证无法显示画面'],
])(
  'of whom the service lets nobody see there is a reason, not a picture: %s',
  async (_, call, caller, theirs, own) => {
    await takePhone({ users: { t7: '7' } })
    await logIn(ME)
    const callerInfo = CallUser.make({ userId: 8, realUser: true, ...caller })
    const fields = { callId: 9, channelId: 'c', callType: 'Video', realUser: true, callerInfo, ...call }
    callProvider().setIncomingCallInfo(NetCallBean.make(fields), true)
    for (const [side, words] of [
      ['remote', theirs],
      ['local', own],
    ] as const) {
      await drawPage(<CallPicture side={side} />)
      const names = screen.queryAllByRole('img').map((picture) => picture.getAttribute('aria-label'))
      expect([document.body.textContent, ...names].join()).toContain(words)
      cleanup()
    }
  },
)
