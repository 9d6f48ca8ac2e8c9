import { isValidElement } from 'react'
import { expect, test } from 'vitest'
import { soon } from '~/testing/soon'
import { ongoingTalks } from '../../service/features/companionCalls/OngoingTalks'
import { startWithService } from './testApp'

// These tests call companions in the whole app without its views, against the local service, which speaks its answers.

const HIM = '13800000002'

const { service, app } = await startWithService(HIM)

const me = () => service.world.personByPhone(HIM) ?? expect.fail()
const companion = () => [...service.world.people.values()].find(({ kind }) => kind === 'ai') ?? expect.fail()
const ongoing = (callId: number) => ongoingTalks(service.world).find(callId, me()) ?? expect.fail()

async function call() {
  const { aiVoiceCall } = await import('~/ai/call/AiVoiceCallSession')
  const session = aiVoiceCall()
  await soon(() => expect(session.state.phase).toBe('none'))
  await session.startVoiceCall(companion().id)
  expect(session.state).toMatchObject({ phase: 'accepted', peer: { nickname: companion().nickname } })
  return session
}

test('the companion answers aloud to what the user has said, and the time of the call is paid for by the minute', async () => {
  const coins = service.world.ledger.coinsOf(me().id)
  const session = await call()
  expect(app.pageStack.top?.path).toBe('/ai-audio-call')
  const microphone = () => app.phone.audio.recorders.findLast(({ recording }) => recording) ?? expect.fail()
  microphone().level = -10
  await soon(() => expect(session.state.chatState).toBe('userSpeak'))
  microphone().level = -60
  await soon(() => expect(session.state.chatState).toBe('botSpeak'))
  // Messages that came with the login may still be sounding.
  const spoken = app.phone.audio.players.findLast(({ source }) => source.startsWith(service.url))
  const answer = await fetch(spoken?.source ?? '')
  expect([answer.status, answer.headers.get('content-type')]).toEqual([200, 'audio/mpeg'])
  expect((await answer.arrayBuffer()).byteLength).toBeGreaterThan(5000)

  const { price, id } = await soon(() => {
    const one = ongoing(session.state.callId)
    expect(one.coins).toBe(one.price)
    return one
  })
  await session.hangUp()
  expect(service.world.ledger.coinsOf(me().id)).toBe(coins - price)
  const { imManager } = await import('~/im/connection/IMManager')
  const { parseImMessage } = await import('~/im/decode/parseImMessage')
  const [newest] = (await imManager.getHistoryMessages(String(companion().id))) ?? []
  expect(newest && parseImMessage(newest).content).toMatchObject({
    callId: id,
    totalBeans: price,
    callType: 'Voice',
  })
})

test('what companions write can be heard too, and each voice before it is chosen', async () => {
  const [{ aiChatApi }, { aiRobotApi }, { normalizeCdnUrl }] = await Promise.all([
    import('~/chat/chatApi'),
    import('~/ai/aiRobotApi'),
    import('~/net/cdn'),
  ])
  const { audioUrl } = await aiChatApi.textToAudio({ robotId: companion().id, text: '晚安～明天见！😀' })
  const { systemVoiceList } = await aiRobotApi.voiceList()
  for (const path of [audioUrl, systemVoiceList.at(-1)?.demoFileUrl ?? '']) {
    const { status, headers } = await fetch(normalizeCdnUrl(path))
    expect([status, headers.get('content-type')]).toEqual([200, 'audio/mpeg'])
  }
})

test('while another page lies over it, a small window shows the call, above the sheets that were open there', async () => {
  const { aiCallInSight } = await import('~/ai/call/aiCallInSight')
  const { AiCallWindow } = await import('~/ai/call/AiCallWindow')
  const hasWindow = () =>
    app.layers.state.layers.some(({ leaving, render }) => {
      const view = render()
      return !leaving && isValidElement(view) && view.type === AiCallWindow
    })
  app.pageStack.go('/')
  const sheet = app.layers.open(() => null, { modal: true })
  const session = await call()
  // In the app the page does this once it is drawn.
  aiCallInSight()
  expect(hasWindow()).toBe(false)
  void app.pageStack.push('/settings')
  expect(hasWindow()).toBe(true)
  const { openAiAudioCall } = await import('~/ai/public')
  openAiAudioCall()
  expect([hasWindow(), app.pageStack.top?.path]).toEqual([false, '/ai-audio-call'])
  app.pageStack.go('/')
  expect(hasWindow()).toBe(true)
  expect(app.layers.shown().findLast(({ leaving }) => !leaving)?.level).toBe('window')
  sheet.remove()
  await session.hangUp()
  expect(hasWindow()).toBe(false)

  // A small window that fails ends the call, since nobody could.
  const unseen = await call()
  app.pageStack.go('/')
  app.layers.fail(app.layers.state.layers.at(-1)?.id ?? 0)
  await soon(() => expect(ongoing(unseen.state.callId).endedAt).toBeTruthy())
})

test('a call whose answer was lost does not go on unheard', async () => {
  service.faults.next('social/ai/netcall/create', { broken: 'status' })
  const session = await call()
  expect(ongoingTalks(service.world).of(me())?.id).toBe(session.state.callId)
  await session.hangUp()
  expect(ongoingTalks(service.world).of(me())).toBeUndefined()
})

test('a logout ends the call at the service too, and who hangs up at once pays nothing', async () => {
  const { logout } = await import('~/account/session/logout')
  const coins = service.world.ledger.coinsOf(me().id)
  const { state } = await call()
  await logout()
  expect(ongoing(state.callId).endedAt).toBeTruthy()
  expect([
    service.world.ledger.coinsOf(me().id),
    app.phone.audio.recorders.some(({ recording }) => recording),
  ]).toEqual([coins, false])
})
