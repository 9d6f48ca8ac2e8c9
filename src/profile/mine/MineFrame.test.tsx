// @vitest-environment happy-dom
import { fireEvent, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { setAppForeground } from '~/core/appState'
import { connectShell } from '~/core/shell'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { TransportError } from '~/net/TransportError'
import { drawPage, pass } from '~/testing/drawnPage'
import { tellFailure } from '~/ui/feedback/errors'
import { MineFrame } from './MineFrame'

test('without a line the own page stays; only who pulls it reads why nothing new comes', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  connectShell({ actionFailed: (error) => tellFailure(error) })
  world.answers.set('myInfo', () => ({ userBasic: { nickname: '安娜' } }))
  await drawPage(<MineFrame>{(info) => <p>{info.userBasic?.nickname}</p>}</MineFrame>)
  world.answers.set('myInfo', () => Promise.reject(new TransportError('connectionError')))
  setAppForeground(false)
  await pass()
  setAppForeground(true)
  await pass()
  expect(world.toast).not.toHaveBeenCalled()

  const name = screen.getByText('安娜')
  fireEvent.mouseDown(name, { clientY: 0 })
  fireEvent.mouseMove(name, { clientY: 200, buttons: 1 })
  fireEvent.mouseUp(name)
  await pass()
  expect(world.toast.mock.calls).toEqual([['网络连接失败，请检查网络设置']])
  expect(screen.getByText('安娜')).toBeTruthy()
})
