import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Autoplay, type AutoplayRule } from './Autoplay'
import { middleCard, middlePost } from './rules'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const ROW = 100
type Film = number | null

/** A list whose rows are 100 high, in an area that shows four and a half of them. */
function listOf(films: readonly Film[], rule: AutoplayRule = middlePost) {
  let scrollTop = 0
  let hasPlayer = true
  let isDrawn = true
  const freePlayer = vi.fn()
  const list = new Autoplay(
    {
      area: () => ({ top: 0, bottom: 450 }),
      box(film) {
        const top = films.indexOf(film) * ROW - scrollTop
        return isDrawn && films.includes(film) ? { top, bottom: top + ROW } : null
      },
      hasPlayer: () => hasPlayer,
      freePlayer,
    },
    rule,
  )
  const played: Film[] = []
  list.subscribe((film) => played.push(film))
  const show = (next: readonly Film[]) => {
    films = next
    list.setFilms(films)
  }
  const steps: Readonly<Record<string, (value: number) => void>> = {
    load: () => show(films),
    delete: (film) => show(films.filter((one) => one !== film)),
    clear: () => show([null, null]),
    prepend: () => show([null, ...films]),
    show: () => list.setShown(true),
    cover: () => list.setShown(false),
    scroll(distance) {
      scrollTop += distance
      list.scrolled()
    },
    rest: () => list.rested(),
    wait: (ms) => vi.advanceTimersByTime(ms),
    'lose-player': () => {
      hasPlayer = false
    },
    undraw: () => {
      isDrawn = false
    },
    draw() {
      isDrawn = true
      list.filmDrawn()
    },
  }
  return {
    freePlayer,
    /** Runs the steps of a story such as "scroll 50, rest". Gives the films that have played, one after the other. */
    after(story: string): Film[] {
      for (const step of story.split(', ').filter(Boolean)) {
        const [name = '', value] = step.split(' ')
        steps[name]?.(Number(value))
      }
      return played
    },
  }
}

const films = [1, 2, 3, 4, 5, 6, 7, 8, 9]
const OPEN = 'load, show, wait 100'

test.each([
  // Films 1 to 4 are wholly in sight when the list opens.
  ['a list is opened', '', [2]],
  ['it scrolls a little', 'scroll 50, wait 900', [2]],
  ['its film is half gone', 'scroll 151, wait 900', [2, null]],
  ['a finger holds it in another place', 'scroll 300, wait 900', [2, null]],
  ['it has just come to rest', 'scroll 300, rest, wait 99', [2, null]],
  ['it has rested for a moment', 'scroll 300, rest, wait 100', [2, null, 5]],
  ['it rests where it was', 'scroll 40, scroll -40, rest, wait 100', [2]],
  ['it scrolls on before the moment is over', 'scroll 300, rest, wait 50, scroll 9, wait 900', [2, null]],
  [
    'its rows are drawn after it has come to rest',
    'undraw, scroll 300, rest, wait 100, draw, wait 100',
    [2, null, 5],
  ],
  ['another page covers it', 'cover, wait 900', [2, null]],
  ['it scrolls on unseen', 'cover, scroll 300, rest, wait 900', [2, null]],
  ['more comes unseen', 'cover, prepend, wait 900', [2, null]],
  ['it is seen again', 'cover, show, wait 100', [2, null, 2]],
  ['it was covered while it scrolled', 'scroll 300, cover, show, wait 100', [2, null, 5]],
  ['another list has taken the player', 'lose-player, rest, wait 200', [2, null, 2]],
  ['its film is deleted', 'delete 2, wait 100', [2, 3]],
  ['its films are gone', 'clear, wait 100', [2, null]],
  ['a post comes on top', 'prepend, wait 100', [2]],
])('what plays when %s', (_, story, played) => {
  expect(listOf(films).after(`${OPEN}, ${story}`)).toEqual(played)
})

test('reasons that follow each other do not put the choice off', () => {
  expect(listOf(films).after('load, show, wait 60, rest, load, wait 40')).toEqual([2])
})

test('the player is free for others as soon as the list is covered', () => {
  const list = listOf(films)
  list.after(`${OPEN}, cover, cover`)
  expect(list.freePlayer).toHaveBeenCalledOnce()
})

test.each([
  ['the middle of the films in sight', middlePost, [1, 2, 3, null], [2]],
  ['a post without a film stays quiet in the middle', middlePost, [1, null, 3], []],
  ['films only partly in sight do not count', middlePost, [null, null, null, null, 5], []],
  ['people without a film are passed over', middleCard, [1, null, 3, null], [1]],
  ['one of the two in the middle', middleCard, [1, 2, 3, 4], [2]],
  ['a single one', middleCard, [null, 2], [2]],
])('%s', (_, rule, places, played) => {
  expect(listOf(places, rule).after(OPEN)).toEqual(played)
})

test('a card stops as soon as its list moves', () => {
  expect(listOf(films, middleCard).after(`${OPEN}, scroll 1`)).toEqual([2, null])
})
