import { afterEach, expect, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { ImWindows } from './ImWindows'

afterEach(() => vi.unstubAllGlobals())

test('where the browser forbids storage, and locks with it, somebody still does what one window does for all', async () => {
  const request = () => Promise.reject(new DOMException('The request was denied.', 'SecurityError'))
  vi.stubGlobal('navigator', { locks: { request } })
  const becameFirst = vi.fn()
  const windows = new ImWindows('im.7', '1', { hear() {}, received() {}, becameFirst, closed() {} })
  await soon(() => expect([windows.isFirst, becameFirst.mock.calls.length]).toEqual([true, 1]))
  windows.close()
})
