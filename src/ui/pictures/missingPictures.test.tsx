// @vitest-environment happy-dom

import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { AiMark } from './AiMark'
import { NetworkImageView } from './NetworkImageView'

afterEach(cleanup)

test('a missing picture has a sign, unless its place wants nothing there', () => {
  const { container, rerender } = render(<NetworkImageView url="" />)
  expect(container.querySelector('svg')).toBeTruthy()
  rerender(<NetworkImageView url="" errorView={null} />)
  expect(container.querySelector('svg')).toBeNull()
})

test('a companion is marked also while the picture of the mark is missing', () => {
  render(<AiMark name="mark.png" />)
  fireEvent.error(screen.getByRole('img', { name: 'AI' }))
  expect(screen.getByText('AI')).toBeTruthy()
})
