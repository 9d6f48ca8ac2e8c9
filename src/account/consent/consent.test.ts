import { beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { reportEvent } from '../reportEvent'
import { ConsentNotifier } from './ConsentNotifier'
import { consentPieces, consentText } from './consentText'

vi.mock('../reportEvent', () => ({ reportEvent: vi.fn(async () => {}) }))

const hasAgreed = () => KeyValueStore.current.readBool('has_agreed_privacy')
const close = vi.fn()

beforeEach(async () => {
  installFakePlatform()
  KeyValueStore.reset()
  await KeyValueStore.instance()
  vi.clearAllMocks()
})

test('each mention of an agreement leads to its text', () => {
  const links = consentPieces('《隐私政策》和《用户服务协议》，《隐私政策》').map((piece) =>
    typeof piece === 'string' ? piece : `-> ${piece.url.split('/').at(-1)}`,
  )
  expect(links).toEqual(['-> privacy.html', '和', '-> user.html', '，', '-> privacy.html'])
  expect(consentPieces('没有链接')).toEqual(['没有链接'])
  expect(consentText()).toContain('（下称「我们」）非常重视您的个人信息和隐私保护')
})

test('refusing after a failed start takes the consent back before anything is sent', async () => {
  const start = vi.fn(async () => {
    await KeyValueStore.current.write('has_agreed_privacy', true)
    throw new Error('no network')
  })
  const consent = new ConsentNotifier(start, close)
  await consent.agree()
  expect(consent.state).toEqual({ running: null, errorText: '初始化失败，请重试' })
  expect(reportEvent).not.toHaveBeenCalled()
  expect(hasAgreed()).toBe(true)

  vi.mocked(reportEvent).mockImplementation(async () => expect(hasAgreed()).toBeNull())
  await consent.refuse()
  expect(reportEvent).toHaveBeenCalledExactlyOnceWith('PrivacyProcotol', '0')
  expect(close).toHaveBeenCalledExactlyOnceWith(false)
})

test('one answer at a time; a start that was not finished can be tried again', async () => {
  const start = vi.fn().mockResolvedValueOnce(false).mockResolvedValue(true)
  const consent = new ConsentNotifier(start, close)
  await Promise.all([consent.agree(), consent.agree(), consent.refuse()])
  expect(start).toHaveBeenCalledOnce()
  expect(consent.state.errorText).toBe('初始化未完成，请重试')
  expect(close).not.toHaveBeenCalled()
  await consent.agree()
  expect(close).toHaveBeenCalledExactlyOnceWith(true)
  expect(reportEvent).toHaveBeenLastCalledWith('PrivacyProcotol', '1')
})
