import { afterAll } from 'vitest'
import { purchases } from './features/wallet/Purchases'
import { type Service, startService } from './startService'
import { sealedClient } from './testClient'
import type { World } from './world'

/**
 * Starts a service for a file of tests, and ends it with the file: `const service = await testService()`. Its users let
 * nobody be greeted in their name: after 20 s the answers would come in the middle of a slow test. It hears of payments
 * at once. `world` is for tests with a clock of their own.
 */
export async function testService(world?: World): Promise<Service> {
  const service = await startService({ port: 0, quiet: true, world })
  for (const user of service.world.people.values()) user.wishes = { ...user.wishes, redPacketMsg: false }
  purchases(service.world).hearsAfter = 0
  afterAll(() => service.close())
  return service
}

/** A user's phone, logged in. It can only call the service. */
export async function phoneOf(service: Service, mobile: string) {
  const client = await sealedClient(service.url)
  await client.login(mobile)
  return client
}
