import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Autoplay, type AutoplayRule } from './Autoplay'
import { middleCard, middlePost } from './rules'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const ROW = 100
const AREA = { top: 0, bottom: 450 }

/** A list whose rows are 100 high, in an area that shows four and a half of them. */
function listOf(films: readonly (number | null)[], rule: AutoplayRule = middlePost) {
  let scrollTop = 0
  let hasPlayer = true
  let freed = 0
  const list = new Autoplay(
    {
      area: () => AREA,
      box(film) {
        const top = films.indexOf(film) * ROW - scrollTop
        return films.includes(film) ? { top, bottom: top + ROW } : null
      },
      hasPlayer: () => hasPlayer,
      freePlayer: () => freed++,
    },
    rule,
  )
  const played: (number | null)[] = []
  list.subscribe((film) => played.push(film))
  const steps = {
    drawn: () => list.setFilms(films),
    seen: () => list.setShown(true),
    covered: () => list.setShown(false),
    scrolled(by: number) {
      scrollTop += by
      list.scrolled()
    },
    rested: () => list.rested(),
    waited: (ms: number) => vi.advanceTimersByTime(ms),
    playerTaken: () => {
      hasPlayer = false
    },
    replaced(by: readonly (number | null)[]) {
      films = by
      list.setFilms(films)
    },
  }
  type Steps = typeof steps
  type Step = { [Name in keyof Steps]: readonly [Name, ...Parameters<Steps[Name]>] }[keyof Steps]
  return {
    /** Which films have played after these steps, one after the other. */
    after(...story: Step[]): (number | null)[] {
      for (const [name, ...values] of story) (steps[name] as (...values: unknown[]) => void)(...values)
      return played
    },
    freed: () => freed,
  }
}

const films = [1, 2, 3, 4, 5, 6, 7, 8, 9]
const opened = [['drawn'], ['seen'], ['waited', 100]] as const

test.each([
  // Films 1 to 4 are wholly in sight.
  ['a list is opened', [], [2]],
  [
    'it scrolls a little',
    [
      ['scrolled', 50],
      ['waited', 900],
    ],
    [2],
  ],
  [
    'its film is half gone',
    [
      ['scrolled', 151],
      ['waited', 900],
    ],
    [2, null],
  ],
  [
    'it scrolls, and the finger rests on it',
    [
      ['scrolled', 300],
      ['waited', 900],
    ],
    [2, null],
  ],
  ['it comes to rest', [['scrolled', 300], ['rested'], ['waited', 99]], [2, null]],
  ['it has rested for a moment', [['scrolled', 300], ['rested'], ['waited', 100]], [2, null, 5]],
  ['it rests where it was', [['scrolled', 40], ['scrolled', -40], ['rested'], ['waited', 100]], [2]],
  [
    'it scrolls on before the moment is over',
    [['scrolled', 300], ['rested'], ['waited', 50], ['scrolled', 9], ['waited', 900]],
    [2, null],
  ],
  ['another page covers it', [['covered'], ['waited', 900]], [2, null]],
  ['it scrolls on unseen', [['covered'], ['scrolled', 300], ['rested'], ['waited', 900]], [2, null]],
  ['more comes unseen', [['covered'], ['replaced', [7, 8, 9]], ['waited', 900]], [2, null]],
  ['it is seen again', [['covered'], ['seen'], ['waited', 100]], [2, null, 2]],
  [
    'it was covered while it scrolled',
    [['scrolled', 300], ['covered'], ['seen'], ['waited', 100]],
    [2, null, 5],
  ],
  ['another list has taken the player', [['playerTaken'], ['rested'], ['waited', 200]], [2, null, 2]],
  [
    'its film is deleted',
    [
      ['replaced', [1, 3, 4, 5, 6]],
      ['waited', 100],
    ],
    [2, 3],
  ],
  [
    'its films are gone',
    [
      ['replaced', [null, null]],
      ['waited', 100],
    ],
    [2, null],
  ],
  [
    'a post comes on top',
    [
      ['replaced', [null, ...films]],
      ['waited', 100],
    ],
    [2],
  ],
] as const)('what plays when %s', (_, story, played) => {
  expect(listOf(films).after(...opened, ...story)).toEqual(played)
})

test('reasons that follow each other do not put the choice off', () => {
  const list = listOf(films)
  expect(list.after(['drawn'], ['seen'], ['waited', 60], ['rested'], ['drawn'], ['waited', 40])).toEqual([2])
})

test('the player is free for others as soon as the list is covered', () => {
  const list = listOf(films)
  list.after(...opened, ['covered'], ['covered'])
  expect(list.freed()).toBe(1)
})

test.each([
  ['the middle of the films in sight', middlePost, [1, 2, 3, null], 2],
  ['a post without a film stays quiet in the middle', middlePost, [1, null, 3], undefined],
  ['films only partly in sight do not count', middlePost, [null, null, null, null, 5], undefined],
  ['people without a film are passed over', middleCard, [1, null, 3, null], 1],
  ['one of the two in the middle', middleCard, [1, 2, 3, 4], 2],
  ['a single one', middleCard, [null, 2], 2],
] as const)('%s', (_, rule, places, film) => {
  expect(listOf(places, rule).after(...opened)).toEqual(film === undefined ? [] : [film])
})

test('a card stops as soon as its list moves', () => {
  expect(listOf(films, middleCard).after(...opened, ['scrolled', 1])).toEqual([2, null])
})
