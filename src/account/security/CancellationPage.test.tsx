// @vitest-environment happy-dom
import { screen } from '@testing-library/react'
import { beforeEach, expect, test } from 'vitest'
import { moments } from '~/core/moments'
import { isLoggedInProvider } from '~/core/session'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { drawPage, pass, pressBack, tap } from '~/testing/drawnPage'
import { logoutLocally } from '../session/logout'
import CancellationPage from './CancellationPage'

const button = (name: string | RegExp) => screen.getByRole<HTMLButtonElement>('button', { name })
const given: unknown[] = []
moments.activitiesEnd.add(() => void given.push('a call ends'))
beforeEach(async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  given.length = 0
  world.answers.set('destroyAccountV1', (body) => void given.push(body))
  await drawPage(<CancellationPage />)
  await tap('下一步')
})

const fail = () => {
  throw new TransportError('connectionError')
}
const EXPIRED = '登录已过期，请重新登录'
/** What any other request leads to once the account is closed. */
const expire = () => void logoutLocally(EXPIRED)
test.each<[string, answer: () => unknown, next: () => unknown, isGone: boolean]>([
  ['comes after the end of the session', expire, () => null, true],
  ['is lost', fail, expire, true],
  ['is lost with the request', fail, () => null, false],
])('nobody who has closed their account reads of an expired login: the answer %s', async (...row) => {
  const [, answer, next, isGone] = row
  world.answers.set('checkDestroy', () => null)
  world.answers.set('destroyAccountV1', () => {
    world.answers.set('checkDestroy', next)
    return answer()
  })
  await tap(/^申请注销/)
  await pass(10_000)
  await tap('申请注销')
  await pass(1000)
  expect(isLoggedInProvider.state).toBe(!isGone)
  await logoutLocally(EXPIRED)
  expect(world.toast.mock.calls.flat()).toEqual([isGone ? '账号注销成功' : EXPIRED])
})

const BACK = 'the back key'
const refuse = () => {
  throw new ApiError(400, '你还有100金币')
}
test.each<[string, () => unknown, answer: string | null, isGone: boolean]>([
  ['nothing is in the way', () => null, null, true],
  ['they still have coins, and keep the account', refuse, '取消', false],
  ['they still have coins, and give them up', refuse, '注销', true],
  ['they still have coins, and have not answered', refuse, null, false],
  ['they still have coins, and turn back', refuse, BACK, false],
  ['nobody knows what they have', fail, null, false],
])('a user who has read what they lose gives up their account: %s', async (_, check, answer, isGone) => {
  world.answers.set('checkDestroy', check)
  await tap(/^申请注销/)
  expect(button(/^申请注销/).disabled).toBe(true)
  for (let second = 0; second < 10; second++) await pass(1000)
  await tap('申请注销')
  if (answer === BACK) await pressBack()
  else if (answer) await tap(answer)
  await pass(3000)
  expect([given, isLoggedInProvider.state]).toEqual([
    isGone ? ['a call ends', { reason: 'notChat' }] : [],
    !isGone,
  ])
})
