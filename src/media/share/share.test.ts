import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { weChatService } from '~/core/sdk/WeChatService'
import { userScope } from '~/core/userScope'
import type { ApiRequest } from '~/net/http'
import { TransportError } from '~/net/TransportError'
import { refused } from '~/platform/fake/FakeChannels'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import type { PermissionStatus } from '~/platform/Platform'
import { layers } from '~/ui/layers'
import { savePosterToGallery } from './savePoster'
import { SharePosterCommonInfo, SharePosterInfo } from './shareApi'
import { sharePosterToWeChat } from './sharePosterToWeChat'
import { reportShares } from './shareToWeChat'
import { shareWays } from './sheets/shareWays'

const toasts: string[] = []
const reports: unknown[] = []
let isOffline: boolean
let reply: object
vi.mock('~/ui/feedback/toast', () => ({ showToast: (text: string) => void toasts.push(text) }))
vi.mock('~/net/sendApiRequest', () => ({
  sendApiRequest: async ({ path, body }: ApiRequest) => {
    if (isOffline) throw new TransportError('connectionError')
    reports.push([path, body])
    return reply
  },
}))

let phone: FakePlatform
const page = new AbortController().signal
const png = new Blob(['png'], { type: 'image/png' })

let run = new AbortController()
/** Starts the app on the phone as it is, also after the phone has ended an earlier run. */
async function startApp() {
  run.abort()
  run = new AbortController()
  KeyValueStore.reset()
  await KeyValueStore.instance()
  reportShares(AbortSignal.any([run.signal, userScope.signal]))
}

beforeEach(async () => {
  vi.useFakeTimers()
  toasts.length = 0
  reports.length = 0
  isOffline = false
  reply = {}
  phone = installFakePlatform({
    channels: {
      wechat_sdk: { registerApp: true, isWeChatInstalled: true, shareImage: true },
      native_image_saver: { saveImage: true },
    },
  })
  await weChatService.ensureRegistered()
  await startApp()
})
afterEach(() => void vi.useRealTimers())

const share = (what = 'InviteFriend') =>
  sharePosterToWeChat(png, { scene: 'moments', title: '海报', shareKeyType: what, shareKeyId: '7' }, page)
const answer = async (type: number, errCode: number) => {
  weChatService.publish({ type, errCode })
  await vi.advanceTimersByTimeAsync(0)
}
const report = (shareKeyType: string) => [
  'user/share/shareLog',
  { shareType: 'FriendCircle', shareKeyType, shareKeyId: '7', shareUrl: null },
]

test.each<[string, () => Promise<unknown>, unknown[], string[]?]>([
  ['a share that was sent is reported', () => share().then(() => answer(2, 0)), [report('InviteFriend')]],
  [
    'also when the phone has no line yet as its user comes back from WeChat',
    async () => {
      isOffline = true
      await share()
      await answer(2, 0)
      await moments.networkBack.run()
      isOffline = false
      await moments.networkBack.run()
      await moments.networkBack.run()
    },
    [report('InviteFriend')],
  ],
  [
    'once, whatever the service answers',
    async () => {
      reply = { status: 5 }
      await share()
      await answer(2, 0)
      await moments.networkBack.run()
    },
    [report('InviteFriend')],
  ],
  [
    'also when the phone has ended the app while WeChat was in front',
    async () => {
      await share()
      await startApp()
      await answer(2, 0)
    },
    [report('InviteFriend')],
  ],
  ['a cancelled one is not', () => share().then(() => answer(2, -2)), []],
  [
    'answers to a login and a payment are none to a share',
    async () => {
      await share()
      await answer(1, 0)
      await answer(5, 0)
      await answer(2, 0)
      await answer(2, 0)
    },
    [report('InviteFriend')],
  ],
  [
    'only the last share waits for an answer',
    async () => {
      await share('Activity')
      await share('Party')
      await answer(2, 0)
    },
    [report('Party')],
  ],
  [
    'an answer after five minutes comes too late',
    async () => {
      await share()
      await vi.advanceTimersByTimeAsync(300_000)
      await answer(2, 0)
    },
    [],
  ],
  [
    'the next user gets nothing from the share of the last one',
    async () => {
      await share()
      userScope.end()
      await answer(2, 0)
    },
    [],
  ],
  [
    'WeChat does not open',
    async () => {
      phone.channels.answer('wechat_sdk', 'shareImage', refused('7'))
      expect(await share()).toBe(false)
      await answer(2, 0)
    },
    [],
    ['拉起微信失败'],
  ],
  [
    'WeChat is not there',
    async () => {
      phone.channels.answer('wechat_sdk', 'isWeChatInstalled', null)
      expect(await share()).toBe(false)
    },
    [],
    ['请先安装微信'],
  ],
])('%s', async (_, happens, reported, told = []) => {
  await happens()
  expect([reports, toasts]).toEqual([reported, told])
})

test('WeChat gets the picture and the title', async () => {
  await share()
  const { args } = phone.channels.calls.findLast(({ method }) => method === 'shareImage') ?? {}
  const { filePath, ...rest } = args as { filePath: string }
  expect(rest).toEqual({ scene: 1, title: '海报' })
  expect(filePath).toMatch(/\/wechat_share_\d+\.png$/)
  expect(await phone.files.read(filePath)).toMatchObject({ type: 'image/png', size: 3 })
})

test.each<[string, PermissionStatus, unknown, string[], boolean?]>([
  ['14', 'granted', true, ['保存成功']],
  ['14', 'granted', false, ['保存失败']],
  ['14', 'granted', refused('7'), ['保存失败']],
  ['14', 'denied', true, ['权限无法获取']],
  ['9', 'permanentlyDenied', true, [], true],
])(
  'on Android %s with the album %s a saver that answers %o',
  async (osVersion, status, saver, told, asks = false) => {
    const kind = osVersion === '9' ? 'storage' : 'photos'
    phone = installFakePlatform({
      device: { osVersion },
      permissions: { [kind]: status },
      channels: { native_image_saver: { saveImage: saver as boolean } },
    })
    const owner = new AbortController()
    const saving = savePosterToGallery(png, 'invite_share', owner.signal)
    await vi.advanceTimersByTimeAsync(0)
    expect([toasts, layers.shown().some(({ modal, leaving }) => modal && !leaving)]).toEqual([told, asks])
    owner.abort()
    await saving
  },
)

test('a poster without a code takes the one beside the list; what is no poster is left out', () => {
  const read = (json: unknown) => SharePosterInfo.read(json)
  expect(read({ inviteCode: 12345, posterList: [3, { posterPic: 'a.png', posterId: 3.9 }] })).toMatchObject({
    inviteCode: '12345',
    posterList: [{ posterPic: 'a.png', posterId: 3, inviteCode: '12345', applyModule: '' }],
  })
  expect(read({ posterList: null }).posterList).toEqual([])
  expect(() => read({ posterList: [{ posterId: '7' }] })).toThrow()
  expect(() => SharePosterCommonInfo.read({ shareChannelConfig: ['WeChat', 1] })).toThrow()
  expect(() => SharePosterCommonInfo.read({ svgInfo: 'a.svga' })).toThrow()
})

test.each([
  [['CopyPassword'], ['复制口令']],
  [
    ['Photo', 'SaveImage', 'Unknown'],
    ['保存海报', '保存海报'],
  ],
  [
    ['Dynamic', 'FriendCircle'],
    ['发动态', '朋友圈'],
  ],
  [['wechat'], ['微信好友', '朋友圈', '保存海报']],
  [[], ['微信好友', '朋友圈', '保存海报']],
])('%o gives %o', (names, labels) => {
  const nothing = () => {}
  const effects = { toFriend: nothing, toMoments: nothing, toPost: nothing, save: nothing, copy: nothing }
  expect(shareWays(names, effects).map(({ label }) => label)).toEqual(labels)
})
