import { beforeEach, expect, test } from 'vitest'
import { currentEdition } from '~/core/editions'
import { userIdProvider } from '~/core/session'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import type { ImContent } from '~/platform/im'
import { conversation, customContent, received } from '~/testing/messages'
import { type ChatGiftBean, SpecialParams } from '../messageTypes/giftMessage'
import { messageTypeOf, messageTypes } from '../messageTypes/messageTypes'
import { samples } from '../messageTypes/testMessages'
import { ChatQuoteInfo } from '../models/ChatBusinessInfo'
import { contentOf } from '../models/ChatMessage'
import { ChatUser, MsgStyle, TotalUserInfo } from '../models/ChatUser'
import { parseSegments } from '../models/parseSegments'
import { ExtraAttribute, RoomUserChatExtra, TargetUserObj } from '../models/RoomUserChatExtra'
import { TplBean } from '../models/TplBean'
import { parseRichTextSegments } from '../receive/runCommands'
import { buildEmojiSpans, isEmojiOnlyText } from '../views/emojiSpans'
import { buildConversationPreview } from './buildConversationPreview'
import { splitCommandText } from './commands'
import { COMMON_OBJECT_NAME, PRIVATE_OBJECT_NAME } from './customMessage'
import { noticePreview } from './notices'
import { parseImMessage } from './parseImMessage'

const SIZE = 64 * 1024
const of = (piece: string) => piece.repeat(Math.ceil(SIZE / piece.length)).slice(0, SIZE)

const filledExtra = RoomUserChatExtra.make({
  targetUserObj: TargetUserObj.make({ tipsInfo: TplBean.missing }),
  extraAttribute: ExtraAttribute.make({ chatBubble: MsgStyle.missing, quoteInfo: ChatQuoteInfo.missing }),
})
const filledUsers = TotalUserInfo.write(
  TotalUserInfo.make({ sender: ChatUser.make({ msgStyle: MsgStyle.missing }) }),
)

/** Texts that take a careless reader time by the square of their length, or fill its stack. */
const texts: Readonly<Record<string, string>> = {
  words: of('你好，'),
  emoji: of('[微笑]'),
  'open brackets': of('[笑'),
  placeholders: of('${a}'),
  'different placeholders': Array.from({ length: SIZE / 8 }, (_, i) => `\${${i}}`).join(''),
  'open placeholders': of('${'),
  spaces: `${' '.repeat(SIZE)}x，`,
  digits: `${'1'.repeat(SIZE)}x`,
  'half characters': of('\ud83d'),
  'deep lists': '['.repeat(SIZE / 2) + ']'.repeat(SIZE / 2),
  'less deep lists': '['.repeat(1400) + ']'.repeat(1400),
  'deep maps': `${'{"a":'.repeat(SIZE / 6)}1${'}'.repeat(SIZE / 6)}`,
}

const template = (text: string) => ({
  textTpl: text,
  textParams: { a: text, 0: text },
  textStyles: JSON.stringify([{ el: '${a}', styleType: 'img', source: 'remote', preffix: text }]),
})
const isDeep = (text: string) => text.startsWith('[[') || text.startsWith('{"a":{')
/**
 * A JSON object with the text in many places. Texts that are JSON themselves are put in as they are: no stack is deep
 * enough to write them anew.
 */
const jsonWith = (text: string): string => {
  const fields = JSON.stringify({ ...template(text), content: text, name: text })
  return `{"title":${isDeep(text) ? text : JSON.stringify(text)},${fields.slice(1)}`
}
/** The JSON of each text, written and parsed, for each type of message. */
const contexts = new Map(
  Object.values(texts).map((text) => [text, { context: jsonWith(text), parsed: JSON.parse(jsonWith(text)) }]),
)
const parse = (content: ImContent, extra: object | string = '') =>
  parseImMessage(received(content, { extra: typeof extra === 'string' ? extra : JSON.stringify(extra) }))
const custom = (objectName: string, fields: Record<string, unknown>): ImContent => ({
  kind: 'custom',
  objectName,
  fields,
})
const words: ImContent = { kind: 'text', text: '你好' }

const readers: Readonly<Record<string, (text: string) => unknown>> = {
  'a template': (text) => parseSegments(TplBean.read(template(text))),
  'the styles of a template': (text) => parseSegments(TplBean.make({ textTpl: '${a}', textStyles: text })),
  'the templates of a command': (text) => parseRichTextSegments(JSON.stringify(template(text))),
  commands: splitCommandText,
  'a notice': (text) => noticePreview('friendNoticeSender', text, 1),
  'emoji in a text': buildEmojiSpans,
  'a text of emoji alone': isEmojiOnlyText,
  'a text': (text) => parse({ kind: 'text', text }),
  'an extra': (text) => parse(words, text),
  'a name and tips in an extra': (text) =>
    parse(words, { userId: 8, nickname: text, targetUserObj: { tipsInfo: template(text) } }),
  'the type of a message': (text) =>
    parse(custom(PRIVATE_OBJECT_NAME, { type: isDeep(text) ? JSON.parse(text) : text, context: '{}' })),
  'the line of a conversation': (text) =>
    buildConversationPreview(conversation({ lastMessage: received(text, { extra: text }) })),
  ...Object.fromEntries(
    [...Object.keys(messageTypes), 'Hologram'].map((type) => [
      type,
      (text: string) => {
        const { context, parsed } = contexts.get(text) ?? expect.fail()
        const inserted = { type, context: parsed, business: { tipsInfo: context } }
        parse(custom(PRIVATE_OBJECT_NAME, { type, context: text }))
        parse(custom(PRIVATE_OBJECT_NAME, { type, context }))
        parse(custom(COMMON_OBJECT_NAME, inserted))
      },
    ]),
  ),
}

beforeEach(() => {
  installFakePlatform()
  userIdProvider.set(7)
})

test.each(Object.keys(readers))('%s', (name) => {
  for (const [kind, text] of Object.entries(texts)) {
    // Reading takes some milliseconds, unless the machine is busy. If the time grew with the square of the length, it
    // would always take seconds.
    const isQuick = () => {
      const before = performance.now()
      readers[name]?.(text)
      return performance.now() - before < 800
    }
    expect(Array.from({ length: 10 }).some(isQuick), kind).toBe(true)
  }
})

test('there is a limit to what is shown', () => {
  const { segments, realTxt } = parseSegments(TplBean.make(template(texts.emoji!)))
  expect(segments.length + realTxt.length).toBeLessThan(200)
  expect(
    parseSegments(TplBean.make({ textTpl: '${a}${a}', textParams: { a: texts.words! } })).realTxt,
  ).toHaveLength(2000)
  expect(buildEmojiSpans(texts.emoji!).length).toBeLessThan(500)
  expect(parse({ kind: 'text', text: texts.words! }).summary).toHaveLength(3000)
  expect(parse({ kind: 'text', text: of('\u0301') }).summary).toHaveLength(4)
})

test.each([
  ['gifts/rose.webp', true],
  ['user/message/10002/abcdefghijklmno1.webp', false],
  ['/social\\post/8/%61bcdefghijklmno1.webp?playCount=5', false],
  ['%', false],
])('a stranger covers the chat with the effect %s, and frames a text with it: %s', (webpUrl, isShown) => {
  const gift = messageTypes.Gift.write({ ...samples.Gift[0], specialParams: SpecialParams.make({ webpUrl }) })
  const { content } = parse(custom(PRIVATE_OBJECT_NAME, { type: 'Gift', context: JSON.stringify(gift) }))
  expect((content as ChatGiftBean).specialParams?.webpUrl).toBe(isShown ? webpUrl : undefined)
  const { bubbleStyle } = parse(words, { extraAttribute: { chatBubble: { bg: webpUrl } } })
  expect(bubbleStyle?.bg).toBe(isShown ? webpUrl : undefined)
})

test.each([
  [3, 3],
  [1e300, 3600],
  [-5.3, 0],
])('a voice of a stranger that is said to last %d seconds lasts %d', (duration, shown) => {
  const { content } = parse({ kind: 'voice', localPath: '', remoteUrl: 'a.mp3', duration })
  expect(content).toMatchObject({ duration: shown })
})

const addresses = [
  'https://stranger.example/8.png',
  ' HTTPS:\\\\stranger.example/8.png',
  // The first mark is one of those that are removed from all texts.
  '\u202ehttps://stranger.example/8.png',
]
test.each(addresses)('no message makes the app load anything from %j', (foreign) => {
  const everywhere = (json: unknown): unknown => {
    if (typeof json !== 'object' || json === null) return typeof json === 'string' ? foreign : json
    return Object.fromEntries(Object.entries(json).map(([key, value]) => [key, everywhere(value)]))
  }
  const extra = everywhere(RoomUserChatExtra.write(filledExtra)) as object
  for (const [type, [content]] of Object.entries(samples)) {
    const row = messageTypeOf(type)
    const json = everywhere(row?.write(content))
    const im = row?.toIm?.(content)
    const inserted = { context: json, mUser: everywhere(filledUsers), business: extra }
    const written = Object.entries(inserted).map(([name, part]) => [name, JSON.stringify(part)])
    const contents = [
      im && im.kind !== 'text' && { ...(everywhere(im) as ImContent), kind: im.kind },
      custom(PRIVATE_OBJECT_NAME, { type, context: JSON.stringify(json) }),
      custom(COMMON_OBJECT_NAME, { type, ...inserted }),
      // The parts may be written as texts once more. Words are only shown, whatever they say.
      typeof json === 'object' && [
        custom(PRIVATE_OBJECT_NAME, { type, context: JSON.stringify(JSON.stringify(json)) }),
        custom(COMMON_OBJECT_NAME, { type, ...Object.fromEntries(written) }),
      ],
    ].flat()
    for (const one of contents) {
      if (one)
        expect(JSON.stringify({ ...parse(one as ImContent, extra), sdkMessage: null }), type).not.toContain(
          'stranger',
        )
    }
  }
})

const { web } = currentEdition().urls
test.each<[string, { game?: string; tip?: string }]>([
  ['party.html?round=7&nav=h&full=T', { game: 'party.html?round=7' }],
  ['service.html?nav=h', { tip: 'service.html' }],
  ['cashier.html?order=W8&nav=h&full=T', {}],
  ['party.html/../recharge.html', {}],
  ['party.html/cashier.html', {}],
  ['../?profile=8', {}],
])('the web page %s in a message of a stranger can be opened as %o', (page, { game = '', tip = '' }) => {
  const sent = new URL(page, web).href
  const pageOf = (type: 'MessageInvite' | 'SystemMessage', row = {}) => {
    const style = { el: '${a}', touchType: 'H5', touchValue: sent }
    const template = { textTpl: '${a}', textParams: { a: '点击领取' }, textStyles: JSON.stringify([style]) }
    const invite = { inviteType: 'Game', touchValue: sent }
    const content = customContent(type, type === 'MessageInvite' ? invite : template)
    const message = parseImMessage(received(content, row))
    const { touchValue } =
      contentOf(message, 'MessageInvite') ?? contentOf(message, 'SystemMessage')?.segments[0] ?? {}
    return touchValue
  }
  const shown = (path: string) => path && web + path
  expect([pageOf('MessageInvite'), pageOf('SystemMessage')]).toEqual([shown(game), shown(tip)])
  expect(pageOf('MessageInvite', { senderUserId: '7', direction: 'send' })).toBe(sent)
})

test("no link of a stranger opens anything where the message's type doesn't say where it may lead", () => {
  const link = { touchType: 'Recharge', touchValue: '8' }
  const taken = (row = {}) => parseImMessage(received(customContent('FamilyInvite', link), row)).content
  expect(taken()).toMatchObject({ touchType: '', touchValue: '' })
  expect(taken({ senderUserId: '7', direction: 'send' })).toMatchObject(link)
})
