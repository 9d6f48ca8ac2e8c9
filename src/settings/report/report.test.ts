import { beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { userScope } from '~/core/userScope'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { ExpressionAnimationBean } from '~/im/messageTypes/expressionMessages'
import { ChatGiftBean } from '~/im/messageTypes/giftMessage'
import { ChatImageBean } from '~/im/messageTypes/mediaMessages'
import type { ChatMessage } from '~/im/models/ChatMessage'
import * as picker from '~/media/pictures/pickImages'
import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import { ApiError } from '~/net/ApiError'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { chatMessage, received } from '~/testing/messages'
import { soon } from '~/testing/soon'
import * as toast from '~/ui/feedback/toast'
import { isEvidence, toEvidenceItem } from './evidence'
import { keepReport } from './keepReport'
import { ReportFormNotifier } from './ReportFormNotifier'
import { reportApi } from './reportApi'
import { reportAction, statusLook } from './reportStatus'
import { revokeReport } from './revokeReport'

vi.mock('~/platform/pictures', () => ({
  readPicture: async (file: Blob) => {
    if (!file.type.startsWith('image/')) throw new Error('No picture')
    return { close() {} }
  },
  paintJpeg: async () => new Blob(['a copy']),
}))

let phone: FakePlatform
let toasts: string[]
const page = new AbortController().signal
const open = (fields = {}) => new ReportFormNotifier({ userId: 7, type: '', detail: '', ...fields }, page)

beforeEach(() => {
  phone = installFakePlatform()
  toasts = []
  vi.restoreAllMocks()
  vi.spyOn(toast, 'showToast').mockImplementation((text) => void toasts.push(text))
  vi.spyOn(reportApi, 'queryReportTypes').mockResolvedValue([
    { itemName: '诈骗', itemValue: 'Fraud' },
    { itemName: '无效', itemValue: '' },
    { itemName: '骚扰', itemValue: 'Harassment' },
  ])
})

const sdkMessage = received('', {
  uid: 'a',
  senderUserId: '7',
  sentTime: new Date(2026, 4, 12, 8).getTime(),
})
const message = (type: string, content: ChatMessage['content']) => chatMessage({ type, content, sdkMessage })

test('types without a value are not offered; the page may be opened for one of them', async () => {
  const form = open({ type: '骚扰' })
  await form.load()
  expect([form.state.types?.map(({ value }) => value), form.state.type]).toEqual([
    ['Fraud', 'Harassment'],
    'Harassment',
  ])
})

test('takes three small pictures, each once', async () => {
  const picture = (bytes: number, type = 'image/png') =>
    phone.files.create('photo', new File([new Uint8Array(bytes)], 'photo', { type, lastModified: 1 })).path
  const [one, two, large] = [picture(10), picture(3 * 1024 * 1024), picture(3 * 1024 * 1024 + 1)]
  const form = open()
  const picked = [one, large, picture(7, 'text/plain'), two, picture(10), picture(5), picture(6)]
  vi.spyOn(picker, 'pickImages').mockResolvedValue(picked)
  await form.addPictures()
  expect(form.state.pictures).toEqual([one, two, picked[5]])
  expect(toasts).toEqual(['图片不能超过3MB', '图片读取失败，请重新选择', '最多上传3张图片'])
})

test('whoever picks one picture too many reads of the limit', async () => {
  const picked = ['a', 'b', 'c', 'd'].map(
    (name) => phone.files.create(name, new Blob([name], { type: 'image/png' })).path,
  )
  vi.spyOn(picker, 'pickImages').mockImplementation(async (max) => picked.slice(0, max))
  await open().addPictures()
  expect(toasts).toEqual(['最多上传3张图片'])
})

test('sends what was filled in and nothing else; companions are reported elsewhere', async () => {
  const user = vi.spyOn(reportApi, 'submitUserReport').mockResolvedValue(null)
  const companion = vi.spyOn(reportApi, 'submitAiReport').mockResolvedValue(null)
  const uploads: unknown[] = []
  vi.spyOn(ObjectStorageUploader.prototype, 'uploadFiles').mockImplementation(async (paths) => {
    for (const path of paths)
      uploads.push([path.split('/').at(-1), await (await phone.files.read(path))?.text()])
    return paths.map((_, i) => `k${i + 1}`)
  })
  const form = open()
  form.change({ type: 'Fraud', detail: ' 骗钱 ' })
  await form.submit()
  expect(user.mock.calls[0]?.[0]).toEqual({ userId: 7, reportType: 'Fraud', detail: ' 骗钱 ' })

  vi.spyOn(picker, 'pickImages').mockResolvedValue([
    phone.files.create('IMG_0512.png', new Blob(['with its place'], { type: 'image/png' })).path,
    phone.files.create('陈屿.gif', new Blob(['it moves'], { type: 'image/gif' })).path,
  ])
  await form.addPictures()
  form.change({ evidence: [message('Text', '转账给我')] })
  await form.submit()
  expect(user.mock.calls[1]?.[0]).toMatchObject({
    pics: 'k1,k2',
    chatContents: [
      { userId: '7', content_type: 'Text', content: '转账给我', sendTime: '2026-05-12 08:00:00' },
    ],
  })
  expect([uploads, phone.files.count], 'what the camera wrote stays here').toEqual([
    [
      ['picture.jpg', 'a copy'],
      ['picture.gif', 'it moves'],
    ],
    2,
  ])
  await open({ userId: 1_000_000_000 }).submit()
  expect([user.mock.calls.length, companion.mock.calls.length]).toEqual([2, 1])
})

test('a report outlives app and login with its pictures and evidence, for the same person and until its page closes', async () => {
  KeyValueStore.reset()
  await KeyValueStore.instance()
  const open = (userId: number) => {
    const leaving = new AbortController()
    const form = new ReportFormNotifier({ userId, type: '', detail: '' }, leaving.signal)
    keepReport(form, leaving.signal)
    return { form, leave: () => leaving.abort() }
  }
  const { form } = open(7)
  const photo = phone.files.create('a.png', new Blob(['a'], { type: 'image/png' })).path
  vi.spyOn(picker, 'pickImages').mockResolvedValue([photo])
  await form.addPictures()
  form.change({ type: 'Fraud', detail: '骗钱', evidence: [parseImMessage(received('转账给我'))] })
  await soon(() => expect(open(7).form.state).toMatchObject({ type: 'Fraud', detail: '骗钱' }))
  expect([...phone.files.kept]).toEqual([photo])

  // It was opened over the first one.
  const other = open(8)
  expect(other.form.state).toMatchObject({ type: '', detail: '', evidence: [] })
  other.leave()
  const again = open(7)
  await soon(() => expect(again.form.state.pictures).toEqual([photo]))
  expect(again.form.state.evidence.map(({ content }) => content)).toEqual(['转账给我'])
  // The end of a login closes its pages too.
  for (const detail of ['骗', '骗钱两次']) again.form.change({ detail })
  await moments.loginLost.run()
  userScope.end()
  again.leave()
  expect([...phone.files.kept]).toEqual([photo])
  const next = open(7)
  expect(next.form.state.detail).toBe('骗钱两次')
  await soon(() => expect(next.form.state.pictures).toEqual([photo]))
  next.leave()
  expect([open(7).form.state.detail, phone.files.kept.size]).toEqual(['', 0])
})

test.each([
  [message('Pic', ChatImageBean.make({ thumbnailUrl: 'small.png' })), 'Pic', 'small.png'],
  [message('Gift', ChatGiftBean.make({ giftName: '玫瑰', count: 3 })), 'Gift', '玫瑰*3'],
  [
    message('Expression_Animation', ExpressionAnimationBean.make({ name: '[骰子]' })),
    'DiceGame',
    '特权表情[筛子]',
  ],
  [
    message('Expression_Animation', ExpressionAnimationBean.make({ name: '[猜拳]' })),
    'FingerGame',
    '特权表情[猜拳]',
  ],
])('a message as evidence: %#', (given, content_type, content) => {
  expect(isEvidence(given)).toBe(true)
  expect(toEvidenceItem(given)).toMatchObject({ content_type, content })
})

test.each([
  ['Processing', '', 5, 'revoke', 3],
  ['Done', 'Enable', 12, 'recoverDetail', 2],
  ['Done', 'Enable', 0, null, 2],
  ['Done', 'Disable', 0, 'appendEvidence', 1],
  ['Revoked', '', 0, null, 4],
])('a report that is %s, %s, with the case %i, offers %s', (status, effect, recoverId, action, picture) => {
  const report = { status, effect, recoverId }
  expect([reportAction(report), statusLook(report).picture]).toEqual([action, picture])
})

test('whoever takes back a report reads whether the service has taken it', async () => {
  vi.spyOn(reportApi, 'revokeReport')
    .mockRejectedValueOnce(new ApiError(400, '已处理'))
    .mockResolvedValue(null)
  await revokeReport('r1', page)
  await revokeReport('r1', page)
  expect(toasts).toEqual(['撤销失败: 已处理', '已撤销举报'])
})
