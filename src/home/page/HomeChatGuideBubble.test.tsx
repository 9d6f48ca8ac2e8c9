// @vitest-environment happy-dom
import { act, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { userTokenProvider } from '~/core/session'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { homeCard } from '~/testing/people'
import { homeApi } from '../homeApi'
import { HomeListState } from '../lists/HomeUserCard'
import { nearbyListProvider } from '../lists/homeLists'
import { HomeChatGuideBubble } from './HomeChatGuideBubble'

beforeEach(async () => {
  vi.useFakeTimers()
  installFakePlatform()
  await KeyValueStore.instance()
  await KeyValueStore.current.writeAll({ sex: 'Female', session_id: 't' })
  userTokenProvider.set('t')
})
afterEach(() => vi.useRealTimers())

test('the place of the hint stays after the tap, until other people are shown', async () => {
  const people = HomeListState.make({ list: [homeCard(1)] })
  vi.spyOn(homeApi, 'requestHomeNearby').mockResolvedValue(people)
  const hint = () => screen.queryByText(/^点一下/)
  await drawPage(<HomeChatGuideBubble />)
  expect(hint()).toBeNull()
  await act(() => nearbyListProvider().reloadChanged())
  await tap(/^点一下/)
  expect(hint()?.inert).toBe(true)
  await act(() => nearbyListProvider().reloadChanged())
  expect(hint()?.inert).toBe(true)
  act(() => void nearbyListProvider().beginAnew())
  await pass(3000)
  expect(hint()).toBeNull()
})
