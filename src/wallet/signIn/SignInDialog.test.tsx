// @vitest-environment happy-dom
import { act, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { addTouchActions } from '~/navigation/touchActions'
import { ApiError } from '~/net/ApiError'
import { drawPage, pass, pressBack, tap } from '~/testing/drawnPage'
import { layers } from '~/ui/layers'
import { mayRemind } from './mayRemind'
import { openSignInDialog } from './SignInDialog'

const followed = vi.fn()
addTouchActions({ TaskCenter: followed })

test.each([
  ['去做任务', 1],
  ['下次再说', 0],
])('the reward is told, and what follows begins only when the user wants it: %s', async (answer, times) => {
  followed.mockClear()
  await takePhone({ users: { t7: '7' } })
  await logIn()
  const info = (isSigned: boolean) => ({
    ...{ nowDayIndex: 2, nowDaySigned: isSigned, taskInfo: '去做任务', touchType: 'TaskCenter' },
    signDetailList: [
      { dayIndex: 1, awardName: '金币', count: '10' },
      { dayIndex: 2, awardName: '金币', count: '20' },
    ],
  })
  world.answers.set('info', () => info(false))
  world.answers.set('sign', () => info(true))
  await drawPage(null)
  await act(async () => void openSignInDialog())
  await pass()
  await tap('签到领奖')
  const reward = document.querySelector('[role="dialog"][aria-label="恭喜获得"]')
  expect(reward?.textContent).toContain('金币x20')
  await tap(answer)
  expect(followed).toHaveBeenCalledTimes(times)
})

test('whoever has closed the dialog by then still reads that the day was not signed', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  let refuse = (_: Error) => {}
  world.answers.set('info', () => ({ nowDayIndex: 1 }))
  world.answers.set('sign', () => new Promise((_, reject) => (refuse = reject)))
  await drawPage(null)
  await act(async () => void openSignInDialog())
  await pass()
  await tap('签到领奖')
  await pressBack()
  expect(screen.queryByRole('dialog')).toBeNull()
  refuse(new ApiError(400, '系统繁忙'))
  await pass()
  expect(world.toast.mock.calls.flat()).toContain('签到失败: 系统繁忙')
})

test('whoever has signed in on a page above the dialog isn’t offered the reward again', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  world.answers.set('info', () => ({ nowDayIndex: 1 }))
  layers.setPage('home')
  await drawPage(null)
  await act(async () => void openSignInDialog())
  await pass()
  screen.getByRole('button', { name: '签到领奖' })
  act(() => layers.setPage('tasks'))
  world.answers.set('info', () => ({ nowDayIndex: 1, nowDaySigned: true }))
  act(() => layers.setPage('home'))
  await pass()
  screen.getByRole('button', { name: '明天再来吧' })
  await pressBack()
  layers.setPage(null)
})

test('where the browser has no notifications nobody is asked to allow reminders', async () => {
  await takePhone()
  world.platform.permissions.table.notification = 'permanentlyDenied'
  world.platform.canNotify = false
  await drawPage(null)
  let may: boolean | null = null
  await act(async () => void mayRemind().then((answer) => (may = answer)))
  expect([may, screen.queryByRole('dialog')]).toEqual([false, null])
})
