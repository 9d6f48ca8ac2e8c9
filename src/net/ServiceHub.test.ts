import { beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { DomainManager } from './DomainManager'
import { ServiceHub } from './ServiceHub'

beforeEach(() => {
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('fetch failed')))
  KeyValueStore.reset()
})

test('one set-up for callers at the same time; a failed one is tried again', async () => {
  const phone = installFakePlatform()
  phone.boxes.failOpens = 99
  const hub = new ServiceHub()
  expect(() => hub.api).toThrow()
  await expect(hub.ensureInitPhase1()).rejects.toThrow()
  phone.boxes.failOpens = 0
  const open = vi.spyOn(phone.boxes, 'open')
  await Promise.all([hub.ensureInitPhase1(), hub.ensureInitPhase1()])
  expect(open).toHaveBeenCalledOnce()
  const { domains, api } = hub
  await hub.ensureInitPhase1()
  expect([hub.domains, hub.api]).toEqual([domains, api])
})

test('the phase after the consent runs once, and again only after a failure', async () => {
  const phone = installFakePlatform()
  phone.boxes.failOpens = 99
  const refresh = vi.spyOn(DomainManager.prototype, 'refreshServerDomains').mockResolvedValue()
  const hub = new ServiceHub()
  await expect(hub.ensureAfterConsent()).rejects.toThrow()
  expect(refresh).not.toHaveBeenCalled()
  phone.boxes.failOpens = 0
  await Promise.all([hub.ensureAfterConsent(), hub.ensureAfterConsent()])
  await hub.ensureAfterConsent()
  expect(refresh).toHaveBeenCalledExactlyOnceWith('coldStart')
})
