import { expect, test } from 'vitest'
import { markCallKindInText } from './markCallKindInText'

test('the kind of an incoming call stands apart from its price, once', () => {
  expect(markCallKindInText('视频聊天20金币/分钟，视频聊天更有趣', true)).toBe(
    '视频聊天 · 20金币/分钟，视频聊天更有趣',
  )
  for (const [text, isVideo] of [
    ['视频聊天 · 免费', true],
    ['视频聊天20金币/分钟', false],
    ['(对方正在使用免费券)', true],
  ] as const) {
    expect(markCallKindInText(text, isVideo)).toBe(text)
  }
})
