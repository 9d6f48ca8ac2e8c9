import { afterAll } from 'vitest'
import { type Service, startService } from './startService'
import { sealedClient } from './testClient'

/** A service of its own for a file of tests: `const service = await testService()`. It ends with the file. */
export async function testService(): Promise<Service> {
  const service = await startService({ port: 0, quiet: true })
  afterAll(() => service.close())
  return service
}

/** Somebody's phone, logged in: it knows only the service's requests. */
export async function phoneOf(service: Service, mobile: string) {
  const client = await sealedClient(service.url)
  await client.login(mobile)
  return client
}
