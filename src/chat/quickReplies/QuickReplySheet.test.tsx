// @vitest-environment happy-dom
import { act, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { after } from '~/platform/fake/FakeChannels'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { layers } from '~/ui/layers'
import { openQuickReplySheet } from './QuickReplySheet'

test('a greeting is sent as often as it may be, also in a chat above the sheet, and no more', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  const remaining = [0, 1, 1]
  const list = () =>
    remaining.map((remainTimes, replyId) => ({ replyId, content: `早安${replyId}`, remainTimes }))
  world.answers.set('list', () => ({ list: list() }))
  world.answers.set('hot', () => ({}))
  layers.setPage('chat')
  await drawPage(null)
  const chosen: unknown[] = []
  await act(async () => void openQuickReplySheet().then((text) => chosen.push(text)))
  await pass()
  await tap(/^早安0/)
  act(() => layers.setPage('another chat'))
  remaining[1] = 0
  act(() => layers.setPage('chat'))
  await pass()
  await tap(/^早安1/)
  const usedUp = '该招呼语使用次数已用完'
  expect([chosen, world.toast.mock.calls.flat()]).toEqual([[], [usedUp, usedUp]])
  await tap(/^早安2/)
  expect(chosen).toEqual(['早安2'])
})

test('a second tap on the cross deletes no other greeting, which has taken the place of the first', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  let list = ['早安', '午安', '晚安'].map((content, replyId) => ({ replyId, content, remainTimes: null }))
  world.answers.set('list', () => ({ list }))
  world.answers.set('hot', () => ({}))
  world.answers.set('delete', ({ replyId }: { replyId?: number }) => {
    list = list.filter((reply) => reply.replyId !== replyId)
    return {}
  })
  await drawPage(null)
  await act(async () => void openQuickReplySheet())
  await pass()
  const tapFirst = async () => {
    await act(async () => screen.getAllByRole('button', { name: /^删除/ })[0]?.click())
    await pass(100)
  }
  const left = () => list.map(({ content }) => content).join()
  await tapFirst()
  await tapFirst()
  expect(left()).toBe('午安,晚安')
  await pass(500)

  // On a slow line nothing moves yet, and a tap on another cross is meant.
  world.answers.set('delete', after(1000, {}))
  const deleted = vi.fn()
  world.asked = (name) => name === 'delete' && deleted()
  await tap('删除“午安”')
  await tap('删除“晚安”')
  expect(deleted).toHaveBeenCalledTimes(2)
})
