// @vitest-environment happy-dom
// Imported first: puts a stand-in in place of all requests.

import { act, screen } from '@testing-library/react'
import { beforeEach, expect, test } from 'vitest'
import { answers, drawApp, open } from './testPages'

beforeEach(drawApp)

test.each<[location: string, request: string, answer: object, wrong: RegExp, right: RegExp]>([
  ['/edit-profile', 'editBasic', { headRealPeople: true, videoStatus: 'Pass' }, /^未/, /^已认证$/],
  ['/account-security', 'security', { security: true }, /：低$/, /：高$/],
  ['/apply-invoice', 'info', { money: 58 }, /^0\.0元$/, /^58\.0元$/],
])('%s claims nothing before the service has answered', async (location, request, answer, wrong, right) => {
  let give = (_: object) => {}
  answers.set(request, () => new Promise<object>((resolve) => (give = resolve)))
  await open(location)
  expect(screen.queryAllByText(wrong)).toEqual([])
  await act(async () => give(answer))
  await screen.findByText(right)
})
