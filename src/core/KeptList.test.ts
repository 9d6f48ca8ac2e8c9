import { expect, test, vi } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { KeptList } from './KeptList'
import { KeyValueStore } from './KeyValueStore'

const openWindow = async () => {
  KeyValueStore.reset()
  return KeyValueStore.instance()
}

test('what one window keeps is not written over by another', async () => {
  installFakePlatform()
  const list = new KeptList('work', 'not kept')
  const first = await openWindow()
  await openWindow()
  const isFirst = vi.spyOn(KeyValueStore, 'current', 'get').mockReturnValue(first)
  await list.add({ id: 'one' })
  isFirst.mockRestore()
  await list.add({ id: 'two' })
  await list.remove('two')

  await openWindow()
  expect(list.entries).toEqual([{ id: 'one' }])
})
