// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { TextField } from './TextField'

test.each([
  ['searches', {}, 1],
  ['takes what the input method proposes', { isComposing: true }, 0],
  ['does so in Safari', { keyCode: 229 }, 0],
])('Enter %s', (_, how, times) => {
  const search = vi.fn()
  render(<TextField value="" onChange={() => {}} onEnter={search} />)
  fireEvent.keyDown(screen.getByRole('textbox'), { key: 'Enter', ...how })
  expect(search).toHaveBeenCalledTimes(times)
})

/** A field with a text that the service has written, longer than the limit. */
function Story() {
  const [text, setText] = useState('一二三四五六七')
  return <TextField value={text} onChange={setText} maxLength={5} />
}

test.each([
  ['a deletion takes nothing else along', '一二三五六七', '一二三|五六七'],
  ['there is no room for more', '一二三四x五六七', '一二三四|五六七'],
])('in a text that is too long already %s', (_, changed, left) => {
  render(<Story />)
  const field = screen.getByRole<HTMLInputElement>('textbox')
  const cursor = changed.indexOf('五')
  fireEvent.change(field, { target: { value: changed, selectionStart: cursor, selectionEnd: cursor } })
  expect(
    `${field.value.slice(0, field.selectionEnd ?? 0)}|${field.value.slice(field.selectionEnd ?? 0)}`,
  ).toBe(left)
})
