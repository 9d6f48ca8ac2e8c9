import { expect, test } from 'vitest'
import { teenagerModeState } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { followMainPage } from './keepLaunchPicture'

test('an app that is locked shows nobody at its next start whom the user has seen', async () => {
  installFakePlatform({ boxes: { user_data: { launch_picture: { html: '小满' } } } })
  await KeyValueStore.instance()
  const stop = followMainPage()
  expect(KeyValueStore.current.read('launch_picture')).not.toBeNull()
  teenagerModeState().set({ enabled: true, page: 'teenagerPage' })
  expect(KeyValueStore.current.read('launch_picture')).toBeNull()
  stop()
})
