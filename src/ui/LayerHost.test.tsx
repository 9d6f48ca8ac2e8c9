// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { AppFrame } from './AppFrame'
import { openLayer } from './layers'

afterEach(cleanup)

test('keys reach a floating window before the page, and a dialog after it', () => {
  const page = <button type="button">page</button>
  render(<AppFrame>{page}</AppFrame>)
  act(() => {
    openLayer(() => <button type="button">dialog</button>)
    openLayer(() => <button type="button">window</button>, { level: 'float' })
  })
  expect(screen.getAllByRole('button').map((button) => button.textContent)).toEqual([
    'window',
    'page',
    'dialog',
  ])
})
