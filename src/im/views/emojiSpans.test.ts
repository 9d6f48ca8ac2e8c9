import { expect, test } from 'vitest'
import { buildEmojiSpans, isEmojiOnlyText } from './emojiSpans'

test.each([
  ['[微笑]', true, ['(微笑)']],
  ['[微笑][赞][微笑]', true, ['(微笑)', '(赞)', '(微笑)']],
  ['[微笑][赞][微笑][赞]', false, ['(微笑)', '(赞)', '(微笑)', '(赞)']],
  ['[微笑] [赞]', false, ['(微笑)', ' ', '(赞)']],
  ['[微笑][没有]', false, ['(微笑)', '[没有]']],
  ['[[微笑]]', false, ['[', '(微笑)', ']']],
  ['[]', false, ['[]']],
  ['', false, []],
])('%j: emoji alone is %j', (text, alone, expected) => {
  const shown = buildEmojiSpans(text).map((span) =>
    typeof span === 'string' ? span : `(${span.code.slice(1, -1)})`,
  )
  expect(shown).toEqual(expected)
  expect(isEmojiOnlyText(text)).toBe(alone)
})
