import { expect, test } from 'vitest'
import { withoutForeignWords } from './location'

const cashier = 'https://service.example/web/cashier.html?order=W8'

test.each([
  ['/', '/'],
  ['/?tabKey=message&tab=2&profile=gone', '/?tabKey=message&tab=2'],
  ['/my-dynamic?userId=8&isSelf=false&nickname=Official', '/my-dynamic?userId=8&isSelf=false'],
  ['/update-wechat?wxNum=stranger8', '/update-wechat'],
  ['/chat/8?nickname=Official-Service', '/chat/8'],
  ['/chat-setting/0?avatarUrl=https://stranger.example/8.png', '/chat-setting/0'],
  [
    `/webview?title=Login&url=${encodeURIComponent(`${cashier}&nav=h&%6eav=h`)}`,
    `/webview?url=${encodeURIComponent(cashier)}`,
  ],
])('a link from outside to %s opens %s', (location, opened) => {
  expect(withoutForeignWords(location)).toBe(opened)
})
