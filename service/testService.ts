import { afterAll } from 'vitest'
import { type Service, startService } from './startService'
import { sealedClient } from './testClient'

/** Starts a service for a file of tests, and ends it with the file: `const service = await testService()`. */
export async function testService(): Promise<Service> {
  const service = await startService({ port: 0, quiet: true })
  afterAll(() => service.close())
  return service
}

/** A user's phone, logged in. It can only call the service. */
export async function phoneOf(service: Service, mobile: string) {
  const client = await sealedClient(service.url)
  await client.login(mobile)
  return client
}
