import { connect } from 'node:net'
import { expect, test } from 'vitest'
import { Session } from '~/core/session'
import { sealedClient } from './testClient'
import { phoneOf, testService } from './testService'

const service = await testService()

const plain = async (path: string, body: string, headers: Record<string, string> = {}) =>
  fetch(`${service.url}api/${path}`, { method: 'POST', body, headers })

test('a login opens a session, a second one ends it, a logout ends the second', async () => {
  const first = await sealedClient(service.url)
  expect(await first.call('user/app/security')).toMatchObject({ code: 500, data: null })

  const answer = await first.login('13800000001')
  expect(Session.read(answer.data)).toMatchObject({ nickname: '林小满', sex: 'Female', regComplete: true })
  expect(await first.call('user/app/security')).toMatchObject({ code: 200, data: { mobile: '138****0001' } })

  const second = await phoneOf(service, '13800000001')
  expect(await first.call('user/app/security')).toMatchObject({ code: 500 })
  expect(await second.call('user/app/security')).toMatchObject({ code: 200 })
  await second.call('user/acct/login/logout')
  expect(await second.call('user/app/security')).toMatchObject({ code: 500 })
})

test('logins are refused by the code that the app waits for', async () => {
  const client = await sealedClient(service.url)
  expect(await client.call('user/acct/login/mobile', { mobile: '13800000001', code: '0000' })).toMatchObject({
    code: 421,
  })
  expect(await client.login('13800001113')).toMatchObject({
    code: 1113,
    errorData: { customerUrl: expect.any(String) },
  })
  const pending = await client.login('13800001114')
  expect(pending).toMatchObject({ code: 1114, errorData: { tips: expect.any(String) } })
  await client.call('user/acct/login/revokeDestroy', { message: pending.errorData?.token ?? '' })
  expect(await client.login('13800001114')).toMatchObject({ code: 200 })
})

test('a new number fills in its first profile once', async () => {
  const client = await sealedClient(service.url)
  const { data } = await client.login('13912345678')
  expect(Session.read(data)).toMatchObject({ newUser: true, regComplete: false, sex: '' })

  const profile = { sexType: 'FEMALE', nickname: '小雨', birthday: '2001-03-07' }
  const young = `${new Date().getFullYear() - 17}-01-01`
  expect(await client.call('user/acct/data/initInfo', { ...profile, birthday: young })).toMatchObject({
    code: 400,
  })
  expect(await client.call('user/acct/data/initInfo', { ...profile, nickname: '违规' })).toMatchObject({
    code: 420,
  })
  const stored = { code: 200, data: { userId: data.userId, sex: 'Female', nickname: '小雨' } }
  expect(await client.call('user/acct/data/initInfo', profile)).toMatchObject(stored)
  const corrected = { ...profile, sexType: 'MALE', nickname: '小雷' }
  expect(await client.call('user/acct/data/initInfo', corrected)).toMatchObject(stored)
  expect((await client.login('13912345678')).data).toMatchObject({ newUser: 'False', regComplete: 'True' })
})

test('a request that a browser repeats is done once, and answered as it was at first', async () => {
  const client = await phoneOf(service, '13800000001')
  const like = () => client.request('video/audio/user/like', { audioId: 101 })
  const send = like()
  const [first, meanwhile] = await Promise.all([send(), send()])
  const anew = await like()()
  expect([first, meanwhile, await send(), anew].map(({ data }) => data.liked)).toEqual([
    true,
    true,
    true,
    false,
  ])
})

test('unreadable requests are refused and harm nothing', async () => {
  const cases: [string, Record<string, string>][] = [
    ['{', {}],
    ['{}', { 'x-arg': 'garbage' }],
    ['{}', { 'x-arg': '' }],
    ['{}', { 'x-inf': 's=%E0%A4%A' }],
    ['no form', { 'content-type': 'multipart/form-data; boundary=x' }],
  ]
  for (const [body, headers] of cases) {
    expect((await plain('user/app/findNews', body, headers)).status, JSON.stringify(headers)).toBe(400)
  }
  for (const bytes of [
    '\0\xff\x16\x03\x01\r\n\r\n',
    'GET //%%%\\..%2f HTTP/1.1\r\nHost: \x01\r\n\r\n',
    'PUT /',
  ]) {
    await new Promise<void>((resolve) => {
      const socket = connect(Number(new URL(service.url).port), '127.0.0.1', () =>
        socket.write(bytes, 'latin1'),
      )
      socket.on('error', () => {})
      socket.on('data', () => socket.destroy())
      socket.on('close', () => resolve())
      setTimeout(() => socket.destroy(), 100)
    })
  }
  for (const path of [
    '%2e%2e%2fpackage.json',
    '..%5cpackage.json',
    'cdn/%2e%2e/%2e%2e/package.json',
    '%00',
    '%',
  ]) {
    expect((await fetch(service.url + path)).ok, path).toBe(false)
  }
  expect((await plain('user/app/findNews', '{}')).status).toBe(200)
})

test('an unknown path is named in its business error', async () => {
  const client = await sealedClient(service.url)
  for (const path of ['user/nothing', 'constructor', '__proto__']) {
    const answer = await client.call(path)
    expect(answer.code).toBe(404)
    expect(answer.message).toContain(path)
  }
})

test('uploads need a signature for the file of this user, and are served as media only', async () => {
  const client = await sealedClient(service.url)
  const id = (await client.login('13800000002')).data.userId as number
  const policy = JSON.parse((await client.call('user/app/ossSign')).data.policy)
  const upload = async (key: string, signature = policy.signature, content = '<script>') => {
    const form = new FormData()
    form.set('policy', policy.policy)
    form.set('x-oss-signature', signature)
    form.set('key', key)
    form.set('file', new File([content], 'a.jpg'))
    return (await fetch(`${service.url}bucket/`, { method: 'POST', body: form })).status
  }
  const name = 'abcdefghij012345'
  expect(await upload(`user/head/${id}/${name}.jpg`)).toBe(200)
  expect(await upload(`user/head/${id}/${name}.html`)).toBe(200)
  expect(await upload(`user/head/${id}/${name}.jpg`, 'f'.repeat(64))).toBe(403)
  expect(await upload(`user/head/${id + 1}/${name}.jpg`)).toBe(403)
  expect(await upload(`user/head/../${id}/${name}.jpg`)).toBe(403)

  // A browser may send a file again; another one doesn't take its place.
  expect(await upload(`user/head/${id}/${name}.jpg`)).toBe(200)
  expect(await upload(`user/head/${id}/${name}.jpg`, undefined, 'another')).toBe(409)

  const picture = await fetch(`${service.url}cdn/user/head/${id}/${name}.jpg`, {
    headers: { range: 'bytes=1-3' },
  })
  expect([picture.status, picture.headers.get('content-type'), await picture.text()]).toEqual([
    206,
    'image/jpeg',
    'scr',
  ])
  const page = await fetch(`${service.url}cdn/user/head/${id}/${name}.html`)
  expect(page.headers.get('content-type')).toBe('application/octet-stream')

  const fileName = `social/post/${id}/${name}.mp4`
  const { url } = (await client.call('user/app/ossSignUrl', { fileName })).data
  expect(new URL(url).pathname).toBe(`/${fileName}`)
  expect((await fetch(url.replace(name, name.toUpperCase()), { method: 'PUT', body: 'x' })).status).toBe(403)
  expect((await fetch(url, { method: 'PUT', body: 'film' })).status).toBe(200)
  expect(await (await fetch(`${service.url}cdn/${fileName}`)).text()).toBe('film')
})

test('browsers can keep the pieces of a film, and add no piece of another one', async () => {
  const ask = async (id: number, headers: Record<string, string>) => {
    const answer = await fetch(`${service.url}cdn/people/${id}/head.jpg`, { headers })
    return [answer.status, answer.headers.get('etag') ?? ''] as const
  }
  const range = 'bytes=5-9'
  const [[, tag], [, other]] = [await ask(10_001, { range: 'bytes=0-' }), await ask(10_002, { range })]
  expect(tag).toMatch(/^"[^"]+"$/)
  expect(other).not.toBe(tag)
  expect(await ask(10_001, { range, 'if-range': tag })).toEqual([206, tag])
  expect(await ask(10_001, { range, 'if-range': other })).toEqual([200, tag])
  expect(await ask(10_001, { 'if-none-match': tag })).toEqual([304, tag])
  expect(await ask(10_001, { 'if-none-match': other })).toEqual([200, tag])
})

test('failures can be ordered, and a line taken down', async () => {
  const client = await sealedClient(service.url)
  service.faults.next('user/app/findNews', { code: 505, errorData: { content: '你好' } })
  service.faults.next('user/app/findNews', { broken: 'lost' })
  expect(await client.call('user/app/findNews')).toMatchObject({ code: 505, errorData: { content: '你好' } })
  await expect(client.call('user/app/findNews')).rejects.toThrow()
  expect(await client.call('user/app/findNews')).toMatchObject({ code: 200 })

  const turn = (up: boolean) =>
    fetch(`${service.url}control`, { method: 'POST', body: JSON.stringify({ line: 1, up }) })
  await turn(false)
  await expect(client.call('user/app/findNews')).rejects.toThrow()
  expect((await fetch(`${service.url}line2/api/`, { method: 'HEAD' })).status).toBe(200)
  await turn(true)
  expect(await client.call('user/app/findNews')).toMatchObject({ code: 200 })
})
