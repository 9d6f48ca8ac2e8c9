// @vitest-environment happy-dom
import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { ChatInput } from './ChatInput'
import { MessageField } from './MessageField'

const others = { onPicture() {}, onTap() {}, ref: null }

test.each([
  ['sends the message', {}, 1],
  ['takes what the input method proposes', { isComposing: true }, 0],
  ['does so in Safari', { keyCode: 229 }, 0],
  ['begins a line with the shift key', { shiftKey: true }, 0],
])('Enter %s', (_, how, times) => {
  installFakePlatform()
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  const send = vi.fn()
  render(<MessageField input={new ChatInput('8')} onSend={send} {...others} />)
  fireEvent.keyDown(screen.getByLabelText('消息'), { key: 'Enter', ...how })
  expect(send).toHaveBeenCalledTimes(times)
})

test('a word that grows too long is cut once it is done; after a text that was sent with an open one, the next is cut as ever', () => {
  installFakePlatform()
  const input = new ChatInput('8')
  render(<MessageField input={input} onSend={() => {}} {...others} />)
  const field = screen.getByLabelText('消息')
  const write = (value: string, isComposing = false) =>
    fireEvent.input(field, { target: { value }, isComposing })
  fireEvent.compositionStart(field)
  write('n'.repeat(61), true)
  expect(input.state.text).toHaveLength(61)
  fireEvent.compositionEnd(field)
  expect(input.state.text).toHaveLength(60)
  fireEvent.compositionStart(field)
  write('m'.repeat(61), true)
  // The browser says nothing of the word's end.
  act(() => input.clear())
  write('早'.repeat(80))
  expect(input.state.text).toHaveLength(60)
})
