// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { ChatInput } from './ChatInput'
import { MessageField } from './MessageField'

test.each([
  ['sends the message', {}, 1],
  ['takes what the input method proposes', { isComposing: true }, 0],
  ['does so in Safari', { keyCode: 229 }, 0],
  ['begins a line with the shift key', { shiftKey: true }, 0],
])('Enter %s', (_, how, times) => {
  installFakePlatform()
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  const send = vi.fn()
  const others = { onPicture() {}, onTap() {}, ref: null }
  render(<MessageField input={new ChatInput('8')} onSend={send} {...others} />)
  fireEvent.keyDown(screen.getByLabelText('消息'), { key: 'Enter', ...how })
  expect(send).toHaveBeenCalledTimes(times)
})
