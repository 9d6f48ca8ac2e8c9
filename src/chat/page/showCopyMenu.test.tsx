// @vitest-environment happy-dom
import { act, render, screen, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { LayerHost } from '~/ui/LayerHost'
import { showCopyMenu } from './showCopyMenu'

test.each([
  ['a finger leaves the focus in the text field, or the keyboard would close', false, '消息'],
  ['keys has the focus, and gives it back', true, '复制'],
])('a menu opened by %s', async (_, isByKey, then) => {
  installFakePlatform()
  render(
    <>
      <button type="button">消息</button>
      <LayerHost />
    </>,
  )
  act(() => screen.getByText('消息').focus())
  const bubble = new DOMRect(0, 100, 100, 40)
  act(() => showCopyMenu('你好', { bubble, isByKey, signal: new AbortController().signal }))
  const copy = await screen.findByRole('button', { name: '复制' })
  expect(document.activeElement).toBe(screen.getByText(then))
  await act(async () => copy.click())
  await waitFor(() => expect(screen.queryByText('复制')).toBe(null))
  expect(document.activeElement).toBe(screen.getByText('消息'))
})
