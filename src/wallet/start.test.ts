import { expect, test, vi } from 'vitest'
import { userScope } from '~/core/userScope'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { harmonyIap } from './pay/HarmonyIap'
import { start } from './start'

test('what was bought on HarmonyOS and never delivered is, once in a run, however late the code for it comes', async () => {
  vi.useFakeTimers()
  installFakePlatform({ name: 'ohos' })
  const settle = vi.spyOn(harmonyIap, 'compensateAll').mockResolvedValue(0)
  for (const time of [1000, 60_000, 60_000]) {
    start(userScope)
    await vi.advanceTimersByTimeAsync(time)
    userScope.end()
  }
  expect(settle).toHaveBeenCalledOnce()
})
