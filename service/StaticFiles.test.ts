import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { StaticFiles } from './StaticFiles'

test('pages fall back to index.html, files are typed, packed and kept by the browser', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'app-'))
  await mkdir(join(folder, 'js'))
  await writeFile(join(folder, 'index.html'), '<title>app</title>')
  await writeFile(join(folder, 'js/main-1a2b.js'), 'console.log(1)\n'.repeat(200))
  await writeFile(join(folder, 'soft.png'), 'RIFF\x1a\0\0\0WEBPVP8L')
  const files = new StaticFiles(folder)
  const server = createServer((request, response) => {
    files.serve(request, response, request.url ?? '').catch((error) => {
      response.writeHead(error.status ?? 500).end()
    })
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(async () => {
    server.close()
    server.closeAllConnections()
    await rm(folder, { recursive: true })
  })
  const get = async (path: string, headers: Record<string, string> = {}) => {
    const response = await fetch(`http://127.0.0.1:${(server.address() as AddressInfo).port}${path}`, {
      headers,
    })
    const { status } = response
    const header = (name: string) => response.headers.get(name)
    return { status, text: await response.text(), header }
  }

  for (const path of ['/', '/chat/10001']) {
    const page = await get(path)
    expect([page.status, page.text, page.header('cache-control')]).toEqual([
      200,
      '<title>app</title>',
      'no-cache',
    ])
  }
  expect((await get('/js/gone-3c4d.js')).status).toBe(404)
  expect((await get('/soft.png')).header('content-type')).toBe('image/webp')

  for (const encoding of ['br', 'gzip']) {
    const script = await get('/js/main-1a2b.js', { 'accept-encoding': encoding })
    expect(script.text).toBe('console.log(1)\n'.repeat(200))
    expect(script.header('content-encoding')).toBe(encoding)
    expect(Number(script.header('content-length'))).toBeLessThan(200)
    expect(script.header('content-type')).toContain('javascript')
    expect(script.header('cache-control')).toContain('immutable')
    const etag = script.header('etag') ?? ''
    expect((await get('/js/main-1a2b.js', { 'if-none-match': etag })).status).toBe(304)
  }
})
