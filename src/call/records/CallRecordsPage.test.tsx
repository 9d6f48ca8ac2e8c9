// @vitest-environment happy-dom
import { act, cleanup, screen } from '@testing-library/react'
import { beforeEach, expect, test } from 'vitest'
import { setAppForeground } from '~/core/appState'
import { moments } from '~/core/moments'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { TransportError } from '~/net/TransportError'
import { drawPage, pass } from '~/testing/drawnPage'
import CallRecordsPage from './CallRecordsPage'
import { CallRecordListInfo, SingleCallRecord } from './SingleCallRecord'

let friends: string[]
beforeEach(async () => {
  await takePhone()
  await logIn()
  friends = ['安安']
  world.answers.set('list', () => {
    const list = friends.map((friendName, friendId) => SingleCallRecord.make({ friendName, friendId }))
    return CallRecordListInfo.write(CallRecordListInfo.make({ list }))
  })
})

test('whoever opens the list again finds the calls that another of their phones has taken since', async () => {
  for (const more of [[], ['阿树']]) {
    friends = [...friends, ...more]
    await drawPage(<CallRecordsPage title="通话" />)
    for (const name of friends) expect(screen.getByText(name)).toBeTruthy()
    cleanup()
  }
})

test('whoever comes back to the list before the phone has a line finds the calls that they have missed', async () => {
  await drawPage(<CallRecordsPage title="通话" />)
  const list = world.answers.get('list') as () => unknown
  world.answers.set('list', () => {
    throw new TransportError('connectionError')
  })
  friends = ['阿树', '安安']
  for (const isThere of [false, true]) await act(async () => setAppForeground(isThere))
  await pass()
  world.answers.set('list', list)
  await act(() => moments.networkBack.run())
  await pass()
  expect(screen.getByText('阿树')).toBeTruthy()
})
