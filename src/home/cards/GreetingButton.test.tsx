// @vitest-environment happy-dom
import { act } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Value } from '~/core/Notifier'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { homeCard } from '~/testing/people'
import { useWatch } from '~/ui/useWatch'
import { RowCard } from './RowCard'

const greeted = vi.hoisted(() => [] as number[])
vi.mock('../strikeUp/strikeUpFromHomeCard', () => ({
  strikeUpFromHomeCard: async ({ userId }: { userId: number }) => void greeted.push(userId),
}))

beforeEach(() => {
  vi.useFakeTimers()
  installFakePlatform()
  // The animation on the button never loads: these tests don't need it.
  vi.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}))
})
afterEach(() => vi.useRealTimers())

/** The id of the person in the first place of the list. */
const first = new Value(1)
const FirstPlace = () => <RowCard card={homeCard(useWatch(first))} type="nearby" />

test('a tap that was meant for whoever stood there a moment ago greets nobody', async () => {
  await drawPage(<FirstPlace />)
  await tap('搭讪')
  act(() => first.set(2))
  await tap('搭讪')
  await pass(500)
  await tap('搭讪')
  expect(greeted).toEqual([1, 2])
})
