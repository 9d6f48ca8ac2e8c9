// @vitest-environment happy-dom
import { act } from '@testing-library/react'
import { expect, test } from 'vitest'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { openQuickReplySheet } from './QuickReplySheet'

test('a greeting is sent as often as it may be, and no more', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  const list = [0, 1].map((remainTimes) => ({
    replyId: remainTimes,
    content: `早安${remainTimes}`,
    remainTimes,
  }))
  world.answers.set('list', () => ({ list }))
  world.answers.set('hot', () => ({}))
  await drawPage(null)
  const chosen: unknown[] = []
  await act(async () => void openQuickReplySheet().then((text) => chosen.push(text)))
  await pass()
  await tap(/^早安0/)
  expect([chosen, world.toast.mock.calls.flat()]).toEqual([[], ['该招呼语使用次数已用完']])
  await tap(/^早安1/)
  expect(chosen).toEqual(['早安1'])
})
