// @vitest-environment happy-dom
import { act, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { logIn, takePhone } from '~/im/testMessaging'
import { userCache } from '~/im/UserCacheManager'
import { drawPage, pass } from '~/testing/drawnPage'
import { chatUser } from '~/testing/people'
import { openFriendSpaceSheet } from './IntimacyDetailSheet'

test('the space names the friend although the service has not answered', async () => {
  await takePhone()
  await logIn()
  userCache().putUser('8', chatUser(8))
  await drawPage(null)
  await act(async () => void openFriendSpaceSheet(8, '', 4))
  await pass(500)
  expect(screen.getByText('用户8')).toBeDefined()
})
