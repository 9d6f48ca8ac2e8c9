// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { tellScrollEnds } from '~/platform/browser/tellScrollEnds'
import { soon } from '~/testing/soon'
import { TabPager } from './TabPager'

const WIDTH = 390
const names = ['推荐', '在线', '附近']

beforeEach(() => {
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(WIDTH)
  // The page doesn't scroll by itself here: each test says how far the movement has come.
  vi.spyOn(HTMLElement.prototype, 'scrollTo').mockReturnValue()
})
afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

function Tabs({ first = 0 }) {
  const [selected, setSelected] = useState(first)
  return (
    <>
      {names.map((name, index) => (
        <button key={name} type="button" aria-pressed={index === selected} onClick={() => setSelected(index)}>
          {name}
        </button>
      ))}
      <TabPager selected={selected} onSelect={setSelected} pages={names.map((name) => () => `${name}的人`)} />
    </>
  )
}

const selected = () => screen.getByRole('button', { pressed: true }).textContent
const made = () => names.filter((name) => screen.queryByText(`${name}的人`))

test('a tapped tab stays selected however late the pager moves, and a swipe selects another', () => {
  render(<Tabs />)
  const pager = screen.getAllByRole('tabpanel', { hidden: true })[0]!.parentElement!
  const comeTo = (place: number) => {
    pager.scrollLeft = place * WIDTH
    fireEvent.scroll(pager)
  }

  fireEvent.click(screen.getByText('附近'))
  comeTo(0.01)
  // This event belongs to an earlier movement.
  fireEvent(pager, new Event('scrollend'))
  expect(selected()).toBe('附近')
  comeTo(1)
  comeTo(2)
  fireEvent(pager, new Event('scrollend'))
  expect([selected(), made()]).toEqual(['附近', ['推荐', '附近']])
  // Nobody's finger has moved the pager here.
  comeTo(1)
  fireEvent(pager, new Event('scrollend'))
  expect([selected(), made()]).toEqual(['附近', ['推荐', '附近']])

  fireEvent.pointerDown(pager)
  comeTo(1.4)
  expect([selected(), made()]).toEqual(['附近', names])
  comeTo(1)
  fireEvent(pager, new Event('scrollend'))
  expect(selected()).toBe('在线')
})

test('the first page stands there from the start, others glide in', () => {
  const scrollTo = vi.spyOn(HTMLElement.prototype, 'scrollTo')
  scrollTo.mockImplementation(function (this: HTMLElement, to) {
    this.scrollLeft = (to as ScrollToOptions).left ?? 0
  })
  render(<Tabs first={1} />)
  fireEvent.click(screen.getByText('附近'))
  expect(scrollTo.mock.calls).toEqual([
    [{ left: WIDTH, behavior: 'instant' }],
    [{ left: 2 * WIDTH, behavior: 'smooth' }],
  ])
})

test('a swipe selects a tab also where the browser does not tell when it has ended', async () => {
  tellScrollEnds()
  render(<Tabs />)
  const pager = screen.getAllByRole('tabpanel', { hidden: true })[0]!.parentElement!
  for (const place of [0.5, 1]) {
    pager.scrollLeft = place * WIDTH
    fireEvent.scroll(pager)
  }
  await soon(() => expect(selected()).toBe('在线'))
})
