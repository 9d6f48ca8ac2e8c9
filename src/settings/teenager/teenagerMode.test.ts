import { beforeEach, expect, test } from 'vitest'
import { teenagerModeState } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { userScope } from '~/core/userScope'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { teenagerMode } from './TeenagerModeNotifier'

const stored = () => KeyValueStore.current.readString('teenager_pw')

beforeEach(async () => {
  installFakePlatform()
  KeyValueStore.reset()
  await KeyValueStore.instance()
  userScope.end()
})

async function lock(password: string) {
  teenagerMode().acceptFirstPassword(password)
  return teenagerMode().confirmNewPassword(password)
}

test('the app is locked with the password that was entered twice, also after a new login', async () => {
  let activities = 1
  const stop = moments.activitiesEnd.add(() => activities--)
  teenagerMode().acceptFirstPassword('2580')
  expect(await teenagerMode().confirmNewPassword('2581')).toBe(false)
  expect([teenagerModeState().state, activities]).toEqual([{ enabled: false, page: 'confirmPassword' }, 1])

  expect(await teenagerMode().confirmNewPassword('2580')).toBe(true)
  expect([teenagerModeState().state.enabled, activities]).toEqual([true, 0])
  stop()
  userScope.end()
  expect(teenagerModeState().state).toEqual({ enabled: true, page: 'teenagerPage' })
})

test('nothing but the password opens it, and the store does not tell it', async () => {
  await lock('2580')
  expect(stored()).not.toContain('2580')
  const first = stored()
  for (const wrong of ['0000', '', first ?? ''])
    expect(await teenagerMode().verifyAndClose(wrong)).toBe(false)
  expect(teenagerModeState().state.enabled).toBe(true)
  expect(await teenagerMode().verifyAndClose('2580')).toBe(true)
  expect([teenagerModeState().state.enabled, stored()]).toEqual([false, null])

  await lock('2580')
  expect(stored()).not.toBe(first)
})

test('each step leads back to the one before', () => {
  const back = (from: 'enterPassword' | 'confirmPassword' | 'setPassword' | 'teenagerPage') => {
    teenagerMode().showStep(from)
    return [teenagerMode().stepBack(), teenagerModeState().state.page]
  }
  expect(back('enterPassword')).toEqual([true, 'teenagerPage'])
  expect(back('confirmPassword')).toEqual([true, 'setPassword'])
  expect(back('setPassword')).toEqual([true, 'teenagerPage'])
  expect(back('teenagerPage')).toEqual([false, 'teenagerPage'])
})
