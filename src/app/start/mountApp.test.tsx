// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { moments } from '~/core/moments'
import { userScope } from '~/core/userScope'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { soon } from '~/testing/soon'
import { mountApp } from './mountApp'
import { replaceFailedApp } from './replaceFailedApp'

test.each([
  ['the very first', '<p>同意</p>'],
  ['a later', ''],
])('a view that fails as a whole at %s start gives way to a new start, and a call ends', async (_, html) => {
  installFakePlatform()
  // The frame around all pages measures itself.
  vi.stubGlobal('ResizeObserver', undefined)
  document.body.innerHTML = `<div id="root">${html}</div>`
  const { signal } = userScope
  const seen: string[] = []
  const stop = moments.activitiesEnd.add(() => seen.push(document.body.textContent))
  mountApp(document.getElementById('root') as HTMLElement)

  await soon(() => expect(signal.aborted).toBe(true))
  expect(seen).toEqual([expect.stringContaining('重新打开')])
  await replaceFailedApp(new Error('The clean-up of the view has failed too'))
  expect(document.querySelectorAll('[role="alert"]')).toHaveLength(1)
  const leave = vi.spyOn(location, 'replace').mockReturnValue()
  document.querySelector('button')?.click()
  expect(leave).toHaveBeenCalledWith('/')
  stop()
})
