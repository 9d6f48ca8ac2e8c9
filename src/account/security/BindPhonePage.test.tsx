// @vitest-environment happy-dom
import { fireEvent, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { pageStack } from '~/navigation/navigation'
import { ApiError } from '~/net/ApiError'
import { drawPage, tap } from '~/testing/drawnPage'
import { PhoneLoginNotifier } from '../login/PhoneLoginNotifier'
import BindPhonePage from './BindPhonePage'

const type = (name: string, value: string) =>
  fireEvent.change(screen.getByLabelText(name), { target: { value } })

test('a wrong code keeps the page, on which the user can type the right one', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  const close = vi.fn()
  Object.assign(pageStack, { close })
  world.answers.set('bindMobile', (body) => {
    if ((body as { code: string }).code !== '1234') throw new ApiError(400, '验证码错误')
  })
  await drawPage(<BindPhonePage mobile={null} />)
  type('手机号', '13800000009')
  type('验证码', '4321')
  await tap('绑定')
  expect(close).not.toHaveBeenCalled()
  type('验证码', '12')
  // The keyboard suggests the whole code, and writes it behind what is there.
  type('验证码', '121234')
  await tap('绑定')
  expect([world.toast.mock.lastCall, close.mock.calls.length]).toEqual([['手机绑定成功!'], 1])
})

test('whoever has changed their number is proposed the new one at the next login', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  await KeyValueStore.current.write('phone_login_cache', '13800000001')
  world.answers.set('changeMobile', () => null)
  await drawPage(<BindPhonePage mobile="138****0001" />)
  type('手机号', '13800000009')
  type('验证码', '1234')
  await tap('换绑手机号')
  expect(new PhoneLoginNotifier(new AbortController().signal).state.phone).toBe('13800000009')
})
