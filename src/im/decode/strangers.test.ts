import { beforeEach, expect, test } from 'vitest'
import { userIdProvider } from '~/core/session'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import type { ImContent, ImMessage } from '~/platform/im'
import { imMessage } from '~/platform/imMessages'
import { carriedSenderUser } from '../alerts/MessageAlertService'
import { parseSegments } from '../models/parseSegments'
import { TplBean } from '../models/TplBean'
import { parseRichTextSegments } from '../receive/runCommands'
import { buildEmojiSpans, isEmojiOnlyText } from '../views/emojiSpans'
import { buildConversationPreview } from './buildConversationPreview'
import { splitCommandText } from './commands'
import { parseImMessage } from './parseImMessage'

const SIZE = 64 * 1024
const fill = (piece: string) => piece.repeat(Math.ceil(SIZE / piece.length)).slice(0, SIZE)
const nested = (open: string, close: string) => open.repeat(SIZE / 2) + close.repeat(SIZE / 2)

const texts: Record<string, string> = {
  words: fill('你好，'),
  emoji: fill('[微笑]'),
  'open brackets': fill('[笑'),
  placeholders: fill('${a}'),
  'different placeholders': Array.from({ length: SIZE / 8 }, (_, i) => `\${${i}}`).join('').slice(0, SIZE),
  'open placeholders': fill('${'),
  spaces: ' '.repeat(SIZE),
  'spaces and a mark': `${' '.repeat(SIZE)}x，`,
  digits: `${'1'.repeat(SIZE)}x`,
  'half characters': fill('\ud83d'),
  'deep lists': nested('[', ']'),
  'deep maps': '{"a":'.repeat(SIZE / 6) + '1' + '}'.repeat(SIZE / 6),
}

const received = (content: ImContent, extra = ''): ImMessage =>
  imMessage({ targetId: '8', senderUserId: '8', direction: 'receive', content, extra })
const custom = (type: string, context: unknown) =>
  received({ kind: 'custom', objectName: 's:privateChatCustomMessage', fields: { type, context } })
const template = (text: string) => ({
  textTpl: text,
  textParams: { a: text.slice(0, 4000) },
  textStyles: JSON.stringify([{ el: '${a}', styleType: 'img', source: 'remote', preffix: 'giftPic' }]),
})

const readers: Record<string, (text: string) => unknown> = {
  template: (text) => parseSegments(TplBean.read(template(text))),
  'words in a template': (text) =>
    parseSegments(TplBean.make({ textTpl: text, textParams: { a: text.slice(0, 4000) } })),
  styles: (text) => parseSegments(TplBean.make({ textTpl: '${a}', textStyles: text })),
  'templates of a command': (text) => parseRichTextSegments(JSON.stringify(template(text))),
  commands: splitCommandText,
  emoji: buildEmojiSpans,
  'only emoji': isEmojiOnlyText,
  text: (text) => parseImMessage(received({ kind: 'text', text })),
  extra: (text) => parseImMessage(received({ kind: 'text', text: '' }, text)),
  'name in the extra': (text) =>
    parseImMessage(received({ kind: 'text', text: '' }, JSON.stringify({ userId: 8, nickname: text }))),
  'tip in the extra': (text) =>
    parseImMessage(
      received(
        { kind: 'text', text: '' },
        JSON.stringify({ userId: 8, targetUserObj: { tipsInfo: template(text) } }),
      ),
    ),
  sender: (text) => carriedSenderUser(received({ kind: 'text', text }, text)),
  preview: (text) =>
    buildConversationPreview({ lastMessage: received({ kind: 'text', text }, text), targetId: '8' } as never),
}
for (const type of ['SystemMessage', 'Gift', 'MessageInvite', 'PhoneRecord', 'Welcome', 'Hologram']) {
  readers[`${type}`] = (text) => parseImMessage(custom(type, text))
  readers[`${type} with it`] = (text) =>
    parseImMessage(custom(type, JSON.stringify({ content: text, title: text, ...template(text) })))
}

beforeEach(() => {
  installFakePlatform()
  userIdProvider.set(7)
})

test.each(Object.keys(readers))('%s', (name) => {
  for (const [kind, text] of Object.entries(texts)) {
    const before = process.cpuUsage()
    let error: unknown = ''
    let result: unknown
    try { result = readers[name]!(text)} catch (e) { error = String(e).slice(0,100) }
    const ms = process.cpuUsage(before).user / 1000
    let size = 0
    try { size = JSON.stringify(result)?.length ?? 0 } catch { size = -1 }
    if (ms > 20 || error || size > 3 * SIZE) console.log(name, '|', kind, '|', ms, error, size)
  }
}, 600_000)
