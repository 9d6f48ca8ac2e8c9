import { beforeEach, expect, test } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { log } from '~/platform/log'
import { initCrashReporting, postCaughtException } from './crashReport'

const phone = installFakePlatform({ channels: { crash_report: { init: true, postCatchedException: null } } })
const reports = () => phone.channels.calls.filter(({ method }) => method === 'postCatchedException')
const named = (name: string) => Object.assign(new Error('x'), { name })

beforeEach(() => void phone.channels.calls.splice(0))

test('what the app has caught and logged is reported after the consent, once, with what it has spoilt', async () => {
  log.error('A page has failed', new RangeError('early'))
  await initCrashReporting()
  for (const _ of [1, 2])
    log.error('A page has failed', Object.assign(new RangeError('n'), { stack: 'at f' }))
  log.error('Nothing but a line')
  postCaughtException('a text')
  expect(reports().map(({ args }) => args)).toMatchObject([
    { crash_message: 'n', crash_detail: 'A page has failed\nat f', crash_type: 'RangeError' },
    { crash_message: 'a text', crash_type: 'Error' },
  ])
})

test.each([
  named('ApiError'),
  named('TransportError'),
  new DOMException('The login session has ended', 'AbortError'),
  new TypeError('Failed to fetch dynamically imported module: /js/ChatPage.js'),
])('%s is no fault of the app', (error) => {
  log.error('Expected', error)
  expect(reports()).toEqual([])
})
