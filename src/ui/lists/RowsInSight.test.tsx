// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RowsInSight } from './RowsInSight'

const HEIGHT = 100
const SIGHT = 800

beforeEach(() => {
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(SIGHT)
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue({ height: HEIGHT } as DOMRect)
})
afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

const rowsOf = (names: readonly number[]) => (
  <section aria-label="rows">
    <RowsInSight count={names.length}>
      {(row) => (
        <button type="button" key={names[row]}>
          {names[row]}
        </button>
      )}
    </RowsInSight>
  </section>
)
const upTo = (count: number) => Array.from({ length: count }, (_, name) => name)
const drawn = () => screen.getAllByRole('button').map(({ textContent }) => Number(textContent))

function scrollTo(top: number) {
  const area = screen.getByRole('region')
  area.scrollTop = top
  fireEvent.scroll(area)
}

test('a list that grows fills the sight at once', () => {
  const { rerender } = render(rowsOf(upTo(2)))
  rerender(rowsOf(upTo(100)))
  expect(drawn()).toEqual(upTo(SIGHT / HEIGHT))
})

test('a row keeps the focus wherever the list is scrolled to, and when it gets another place', () => {
  const { rerender } = render(rowsOf(upTo(100)))
  const row = screen.getByRole('button', { name: '5' })
  row.focus()
  for (const top of [3000, 9000, 400, 0, 5000]) {
    scrollTo(top)
    expect(document.activeElement).toBe(row)
    expect(drawn()).toContain(Math.ceil(top / HEIGHT) + 1)
  }
  expect(drawn().length).toBeLessThan(20)
  rerender(rowsOf(upTo(100).filter((name) => name !== 3)))
  expect(document.activeElement).toBe(row)
  expect(drawn()).toContain(52)
})
