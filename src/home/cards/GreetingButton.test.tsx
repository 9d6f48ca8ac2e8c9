// @vitest-environment happy-dom
import { act } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { Value } from '~/core/Notifier'
import { userTokenProvider } from '~/core/session'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { homeCard } from '~/testing/people'
import { useWatch } from '~/ui/useWatch'
import { homeApi } from '../homeApi'
import { HomeListState } from '../lists/HomeUserCard'
import { nearbyListProvider } from '../lists/homeLists'
import { RowCard } from './RowCard'

const greeted = vi.hoisted(() => [] as number[])
vi.mock('../strikeUp/strikeUpFromHomeCard', () => ({
  strikeUpFromHomeCard: async ({ userId }: { userId: number }) => void greeted.push(userId),
}))

beforeEach(async () => {
  vi.useFakeTimers()
  installFakePlatform()
  await KeyValueStore.instance()
  greeted.length = 0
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

test('nor does one that was meant for somebody further down, when other people come and the list is back at its top', async () => {
  await KeyValueStore.current.write('session_id', 't')
  userTokenProvider.set('t')
  vi.spyOn(homeApi, 'requestHomeNearby').mockResolvedValue(HomeListState.make({ list: [homeCard(3)] }))
  await nearbyListProvider().load()
  await nearbyListProvider().beginAnew()
  await drawPage(<RowCard card={homeCard(3)} type="nearby" />)
  await tap('搭讪')
  expect(greeted).toEqual([])
  await tap('搭讪')
  expect(greeted).toEqual([3])
})
