// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { ChatInput } from './ChatInput'
import { keyboard } from './keyboard'
import { MessageField } from './MessageField'
import { PanelArea } from './PanelArea'

const KEYBOARD = 300
afterEach(() => keyboard.set({ height: 0, overlap: 0, last: 0 }))

test.each([
  ['its own field', '消息', KEYBOARD, 1],
  ['the field of a page or dialog above it', '举报原因', 0, 0],
])(
  'a chat makes room for the keyboard, and takes back what Safari has moved, for %s',
  (_, name, room, moves) => {
    installFakePlatform()
    const view = Object.assign(new EventTarget(), { scale: 1, height: innerHeight, offsetTop: 0 })
    vi.stubGlobal('visualViewport', view)
    vi.stubGlobal('matchMedia', () => ({ matches: false }))
    const scrollTo = vi.spyOn(window, 'scrollTo').mockReturnValue()
    const others = { onSend() {}, onPicture() {}, onTap() {}, ref: null }
    render(
      <>
        <MessageField input={new ChatInput('8')} {...others} />
        <PanelArea open={false}>{null}</PanelArea>
        <textarea aria-label="举报原因" />
      </>,
    )
    screen.getByLabelText(name).focus()
    Object.assign(view, { height: innerHeight - KEYBOARD, offsetTop: 200 })
    view.dispatchEvent(new Event('resize'))
    expect([keyboard.state.overlap, scrollTo.mock.calls.length]).toEqual([room, moves])
  },
)
