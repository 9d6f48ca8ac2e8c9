// @vitest-environment happy-dom
import { act, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { NoloEntryPage } from './NoloEntryPage'

test('a control that a request has taken the focus from has it again afterwards', () => {
  const page = (busy: boolean) => (
    <NoloEntryPage busy={busy} onBack={() => {}}>
      <button type="button">发送验证码</button>
    </NoloEntryPage>
  )
  const { rerender } = render(page(false))
  const button = screen.getByText('发送验证码')
  act(() => button.focus())
  rerender(page(true))
  // A browser does this where the page becomes inert.
  act(() => button.blur())
  rerender(page(false))
  expect(document.activeElement).toBe(button)
})
