// @vitest-environment happy-dom
import { cleanup, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { drawPage } from '~/testing/drawnPage'
import CallRecordsPage from './CallRecordsPage'
import { CallRecordListInfo, SingleCallRecord } from './SingleCallRecord'

test('whoever opens the list again finds the calls that another of their phones has taken since', async () => {
  await takePhone()
  await logIn()
  let friends = ['安安']
  world.answers.set('list', () => {
    const list = friends.map((friendName, friendId) => SingleCallRecord.make({ friendName, friendId }))
    return CallRecordListInfo.write(CallRecordListInfo.make({ list }))
  })
  for (const more of [[], ['阿树']]) {
    friends = [...friends, ...more]
    await drawPage(<CallRecordsPage title="通话" />)
    for (const name of friends) expect(screen.getByText(name)).toBeTruthy()
    cleanup()
  }
})
