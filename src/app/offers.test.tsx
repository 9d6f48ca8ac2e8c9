// @vitest-environment happy-dom
// Imported first: puts a stand-in in place of all requests.
import './testPages'

import { act, waitFor } from '@testing-library/react'
import { beforeEach, expect, test } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { userIdProvider, userTokenProvider } from '~/core/session'
import { homeInfoProvider } from '~/home/info/HomeInfoNotifier'
import { GoldExpendPopBean } from '~/im/events/noticeEvents'
import { pageStack } from '~/navigation/navigation'
import { layers } from '~/ui/layers'
import { queueCoinDoubling } from '~/wallet/doubling/queueCoinDoubling'
import { answers, asked, drawApp, open, tap } from './testPages'

beforeEach(async () => {
  userIdProvider.set(7)
  userTokenProvider.set('t')
  await KeyValueStore.current.write('session_id', 's')
  drawApp()
})

const action = { touchType: 'PostDetail', touchValue: '5' }
const task = { taskCode: 'a', taskName: '看动态', ...action }
const guide = { content: '去认证', iconUrl: 'a.png', ...action }

test.each<[string, question: string, answer: object, button: string | RegExp, path: string]>([
  ['/task-center', 'homeV2', { typeList: [{ taskList: [task] }] }, '看动态：去完成', '/dynamic-detail/5'],
  ['/', 'info', { featuresList: [{ title: '晚霞', ...action }] }, '晚霞', '/dynamic-detail/5'],
  ['/', 'info', { certGuide: guide }, '领取', '/dynamic-detail/5'],
  ['/?tabKey=mine', 'myInfo', {}, '充值', '/recharge'],
  ['/?tabKey=mine', 'myInfo', {}, '我的动态', '/my-dynamic?isSelf=true'],
  ['/personal-home/8', 'homePage', { latestPostPic: ['a.jpg'] }, /查看全部/, '/my-dynamic?userId=8'],
  ['/circle-dynamic/6?groupName=海边', 'postList', {}, '发布动态', '/publish-trend?groupId=6'],
])(
  'on %s what is offered (%s) leads to what it names: %#',
  async (location, question, answer, button, path) => {
    answers.set(question, () => answer)
    if (question === 'info') await homeInfoProvider().load()
    await open(location)
    await tap(button)
    const opened = () => `${pageStack.top?.path}${pageStack.top?.query.replace(/&.*/, '')}`
    await waitFor(() => expect(opened()).toBe(path))
  },
)

test('who has read the details of an offer that comes once can still take it, though its page closes by itself', async () => {
  layers.setPage('form')
  queueCoinDoubling(GoldExpendPopBean.make({ consumeBean: 100, touchType: 'Recharge' }))
  await tap('查看详情')
  await waitFor(() => expect(pageStack.top?.path).toBe('/recharge'))
  layers.setPage(null)
  await act(async () => {
    pageStack.back()
    layers.closePage('form')
  })
  await tap('100金币翻倍')
  await waitFor(() => expect(asked).toContainEqual(['start', {}]))
})
