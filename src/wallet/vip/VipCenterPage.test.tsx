// @vitest-environment happy-dom
import { screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { ApiError } from '~/net/ApiError'
import { drawPage } from '~/testing/drawnPage'
import VipCenterPage from './VipCenterPage'

test('why the memberships can’t be seen stands on the page, and no toast repeats it', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  world.answers.set('v2', () => Promise.reject(new ApiError(400, '账号异常')))
  await drawPage(<VipCenterPage targetIndex="" triggerType="" />)
  expect(screen.getByText('账号异常')).toBeTruthy()
  expect(world.toast.mock.calls).toEqual([['VIP信息加载失败']])
})
