// @vitest-environment happy-dom
import { fireEvent, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { logIn, takePhone } from '~/im/testMessaging'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import FillInfoPage from './FillInfoPage'

test('nothing of a registration stays on the phone once its user has given it up', async () => {
  await takePhone()
  await logIn()
  await drawPage(<FillInfoPage needInviteCode={false} inviteCode={null} confirmSex={false} />)
  fireEvent.change(screen.getByLabelText('昵称'), { target: { value: '小满' } })
  await pass(1000)
  const kept = () => KeyValueStore.current.keys().filter((key) => key.startsWith('registration'))
  expect(kept()).toHaveLength(1)
  await tap('返回')
  await tap('确定')
  await pass(5000)
  expect(kept()).toEqual([])
})
