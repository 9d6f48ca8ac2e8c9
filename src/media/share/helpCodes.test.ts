import { beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { shell } from '~/core/shell'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { handleChannelCodeAndClipboard, rememberHelpCode } from './helpCodes'

const server = vi.hoisted(() => ({ codes: [] as string[], answer: (): unknown => ({}) }))
vi.mock('~/net/sendApiRequest', () => ({
  sendApiRequest: async ({ body }: { body: { code: string } }) => {
    server.codes.push(body.code)
    return server.answer()
  },
}))
const opened = vi.hoisted(() => [] as string[])
vi.mock('~/navigation/handleTouchAction', async (original) => ({
  ...(await original<typeof import('~/navigation/handleTouchAction')>()),
  handleTouchAction: (type: string, value: string) => opened.push(`${type} ${value}`),
}))

const login = new AbortController().signal
async function phoneWith(copied: string, { rpCode = '', mayRead = true } = {}) {
  const phone = installFakePlatform({
    boxes: { user_data: { ShowClipboardPermission: true } },
    channels: {
      native_bridge: {
        'channel.getRpCode': rpCode,
        'channel.clearRpCode': null,
        'channel.shouldReadClipboard': mayRead,
        'channel.clearClipboard': false,
      },
    },
  })
  phone.clipboard.text = copied
  KeyValueStore.reset()
  await KeyValueStore.instance()
  return phone
}

beforeEach(() => {
  server.codes.length = 0
  opened.length = 0
  server.answer = () => ({ touchType: 'H5', touchValue: 'party' })
})

test.each([
  ['来玩 #aB3# 吧 #x9#\n我的密码是 123456', ['#aB3#'], ''],
  ['#标签# 和 #', [], '#标签# 和 #'],
  ['## 没有 #', [], '## 没有 #'],
  ['', [], ''],
])('of the clipboard %j only the code leaves the phone', async (copied, sent, left) => {
  const phone = await phoneWith(copied)
  await Promise.all([handleChannelCodeAndClipboard(login), handleChannelCodeAndClipboard(login)])
  expect([server.codes, phone.clipboard.text, opened.length]).toEqual([sent, left, sent.length])
})

test.each([
  ['leads somewhere', { touchType: 'H5', touchValue: 'party' }],
  ['leads nowhere', null],
])('a code that came with the installation goes first, and once, when it %s', async (_, action) => {
  const phone = await phoneWith('#aB3#', { rpCode: ' k7 ' })
  server.answer = () => action
  await handleChannelCodeAndClipboard(login)
  expect([server.codes, phone.clipboard.text]).toEqual([['#k7#'], '#aB3#'])
  expect(phone.channels.called('native_bridge')).toEqual(['channel.getRpCode', 'channel.clearRpCode'])
})

test.each([
  [-1, '口令无效'],
  [503, '服务繁忙'],
  [200, null],
])(
  'a code that the service answers by %i stays on the clipboard and is not sent again',
  async (code, reason) => {
    const phone = await phoneWith('看这个 #话题1#，还有 #abc#')
    server.answer = () => {
      if (reason === null) return null
      throw new ApiError(code, reason)
    }
    for (let look = 0; look < 2; look++) await handleChannelCodeAndClipboard(login)
    expect([server.codes, phone.clipboard.text]).toEqual([['#abc#'], '看这个 #话题1#，还有 #abc#'])
  },
)

test('why an invitation does not count stands in the dialog that the service sends, each time it is copied', async () => {
  const phone = await phoneWith('')
  const dialog = vi.spyOn(shell, 'serverDialog').mockImplementation(() => {})
  const toast = vi.spyOn(shell, 'toast').mockImplementation(() => {})
  server.answer = () => {
    throw new ApiError(505, '活动已结束', { title: '来晚了', content: '活动已结束，看看别的吧' })
  }
  for (let time = 0; time < 2; time++) {
    phone.clipboard.text = '#aB3#'
    await handleChannelCodeAndClipboard(login)
  }
  expect(dialog.mock.calls.map(([{ title }]) => title)).toEqual(['来晚了', '来晚了'])
  expect(toast).not.toHaveBeenCalled()
})

test('a code that is copied again leads there again', async () => {
  const phone = await phoneWith('#aB3#')
  await handleChannelCodeAndClipboard(login)
  phone.clipboard.text = '#aB3#'
  await handleChannelCodeAndClipboard(login)
  expect(opened).toHaveLength(2)
})

test('a code that the phone leaves on the clipboard leads there once', async () => {
  const phone = await phoneWith('#aB3#')
  phone.clipboard.write = async () => {}
  for (let look = 0; look < 2; look++) await handleChannelCodeAndClipboard(login)
  expect(opened).toHaveLength(1)
})

test.each([
  ['on a bad line', new TransportError('connectionError')],
  ['since the login has expired', new ApiError(500, '登录已过期')],
  ['since the user logs out', new DOMException('', 'AbortError')],
])('a code that was lost %s is sent again when the user comes back', async (_, error) => {
  await phoneWith('#aB3#')
  const { answer } = server
  server.answer = () => {
    throw error
  }
  await handleChannelCodeAndClipboard(login)
  server.answer = answer
  await handleChannelCodeAndClipboard(login)
  expect(opened).toEqual(['H5 party'])
})

test('a code for which there was no line yet opens once there is one', async () => {
  await phoneWith('#aB3#')
  const { answer } = server
  server.answer = () => {
    throw new TransportError('connectionError')
  }
  await handleChannelCodeAndClipboard(login)
  server.answer = answer
  for (let time = 0; time < 2; time++) await moments.networkBack.run()
  expect([server.codes, opened]).toEqual([['#aB3#', '#aB3#'], ['H5 party']])
})

test("nothing is read that the user has forbidden, and the user's own code leads nowhere", async () => {
  await phoneWith('#abc#', { mayRead: false })
  await handleChannelCodeAndClipboard(login)
  await phoneWith('#abc#')
  await KeyValueStore.current.write('check_clipboard_enable', false)
  await handleChannelCodeAndClipboard(login)
  await phoneWith('#abc#')
  await rememberHelpCode('#abc#')
  await handleChannelCodeAndClipboard(login)
  expect(server.codes).toEqual([])
})
