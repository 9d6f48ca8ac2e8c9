// @vitest-environment happy-dom
// Imported first: puts a stand-in in place of all requests.
import './testPages'

import { act, screen } from '@testing-library/react'
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { pageStack } from '~/navigation/navigation'
import { layers } from '~/ui/layers'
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

test('a tap that has waited for the profile leads nobody to a verification that they have passed', async () => {
  let give = (_: object) => {}
  answers.set('editBasic', () => new Promise<object>((resolve) => (give = resolve)))
  const page = await open('/edit-profile')
  await act(async () => screen.getByRole('button', { name: /^真人认证/ }).click())
  await act(async () => give({ headRealPeople: true }))
  await screen.findByText('已认证')
  expect(pageStack.top).toBe(page)
})

test.each<[location: string, button: RegExp, request: string]>([
  ['/fate-calculate', /^点击开始/, 'calculate'],
  ['/edit-profile', /^昵称/, 'editBasic'],
])(
  'what a tap on %s has asked for opens no page over a call taken meanwhile',
  async (location, button, request) => {
    let give = (_: object) => {}
    answers.set('home', () => ({ completeChoose: true }))
    answers.set(request, () => new Promise<object>((resolve) => (give = resolve)))
    const page = await open(location)
    await act(async () => (await screen.findByRole('button', { name: button })).click())
    layers.setPage('a call')
    onTestFinished(() => layers.setPage(null))
    await act(async () => give({}))
    expect(pageStack.top).toBe(page)
  },
)

test('the way to the visitors stays dimmed while the service is asked', async () => {
  let give = (_: object) => {}
  answers.set('visitPermission', () => new Promise<object>((resolve) => (give = resolve)))
  await open('/?tabKey=mine')
  const way = await screen.findByRole('button', { name: '谁看过我' })
  const isBusy = () => way.getAttribute('aria-busy')
  await act(async () => way.click())
  expect(isBusy()).toBe('true')
  await act(async () => give({ hasPermission: true }))
  expect([isBusy(), pageStack.top?.path]).toEqual(['false', '/visitor'])
})
