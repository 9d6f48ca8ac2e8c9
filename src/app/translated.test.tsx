// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render } from '@testing-library/react'
import type { ReactElement } from 'react'
import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { IncomeLine } from '~/chat/rows/IncomeLine'
import { moments } from '~/core/moments'
import { LikeButton } from '~/feed/posts/LikeButton'
import { HighlightTextField } from '~/feed/publish/HighlightTextField'
import { buildConversationPreview } from '~/im/decode/buildConversationPreview'
import { DISPLAY } from '~/im/models/ChatMessage'
import { ConversationRow } from '~/im/views/ConversationRow'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { chatMessage, conversation } from '~/testing/messages'
import { Button } from '~/ui/controls/Button'
import { LottiePillButton } from '~/ui/controls/LottiePillButton'
import { Asset } from '~/ui/pictures/Asset'
import { VipPayButton } from '~/wallet/vip/VipPayButton'

// A browser that translates the page puts each text into an element of its own. What React then inserts before such a
// text, or wants to remove, it no longer finds.

beforeAll(() => {
  installFakePlatform()
  vi.stubGlobal('fetch', async () => new Response(null, { status: 404 }))
})
afterEach(cleanup)

function translate(page: Element): void {
  const texts: Text[] = []
  const walker = document.createTreeWalker(page, NodeFilter.SHOW_TEXT)
  while (walker.nextNode()) texts.push(walker.currentNode as Text)
  for (const text of texts) {
    if (text.parentElement?.closest('[translate="no"], font')) continue
    const font = document.createElement('font')
    text.replaceWith(font)
    font.append(text.data)
  }
}

const nothing = () => {}
const row = (draft: string | null) => (
  <ConversationRow
    preview={buildConversationPreview(conversation())}
    {...{ muted: false, draft, onTap: nothing, onAvatarTap: nothing, onLongPress: nothing }}
  />
)
const greeting = (playing: boolean) => (
  <LottiePillButton label="搭讪" animation="hi.json" color="" ground="" playing={playing} onTap={nothing} />
)
const post = (text: string) => (
  <HighlightTextField text={text} onChange={nothing} hint="" maxLength={99} markedWords={['加微信']} />
)
const button = (busy: boolean) => (
  <Button busy={busy}>
    <i />
    登录
  </Button>
)
const income = (business: object) => (
  <IncomeLine
    message={chatMessage({ displayKind: DISPLAY.own, peerReplyDelayMs: 9e8, business })}
    onTipsTap={nothing}
  />
)
const vip = (isPaying: boolean) => (
  <VipPayButton size="page" vip={{ info: null, tpl: null, isPaying, buy: nothing } as never}>
    {null}
  </VipPayButton>
)

test.each<[string, ReactElement, ReactElement]>([
  ['a greeting', greeting(false), greeting(true)],
  [
    'a like',
    <LikeButton key="" praised={false} count={0} onTap={nothing} />,
    <LikeButton key="" praised count={1} onTap={nothing} />,
  ],
  ['a draft', row(null), row('在吗')],
  ['a marked word', post('加微信'), post('你好，加微信吧')],
  ['a busy button', button(false), button(true)],
  ['a payment', vip(false), vip(true)],
  ['the income from a message', income({ presentCash: '2' }), income({ receivedCash: '2' })],
])('on a translated page there is room for %s', (_, before, after) => {
  const { container, rerender } = render(before)
  for (const view of [after, before, after]) {
    translate(container)
    rerender(view)
    const { container: fresh, unmount } = render(view)
    expect(container.textContent).toBe(fresh.textContent)
    unmount()
  }
})

test('on a translated page a picture that was missing comes back', async () => {
  const { container } = render(
    <p>
      <Asset name="coin.png" fallback={<i />} />
      金币
    </p>,
  )
  translate(container)
  fireEvent.error(container.querySelector('img') ?? expect.fail())
  expect(container.querySelector('i')).toBeTruthy()
  await act(() => moments.networkBack.run())
  const picture = container.querySelector('img[src="/coin.png"]')
  fireEvent.load(picture ?? expect.fail())
  expect(container.querySelector('i')).toBeNull()
})
