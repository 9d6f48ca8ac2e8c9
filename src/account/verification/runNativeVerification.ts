import { parseString } from '~/core/json'
import { jsonBool, maybe, type RecordOf, record, text } from '~/core/record'
import { withTimeout } from '~/core/withTimeout'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { ChannelError, NO_ANSWER } from '~/platform/Platform'
import { type CertificationRequest, CertificationToken } from './verificationApi'

const LIMIT_MS = 25_000
const LATE = '认证响应超时，请重试'

const isYes = (value: unknown) => value === true || value === 1

/** What the phone's face check answers. */
const NativeVerifyResult = record('NativeVerifyResult', {
  /** "cancel" when the user has left the check. */
  status: text.strict('error'),
  message: text.strict(),
  shouldSave: { ...jsonBool(), read: isYes },
  code: maybe(text.strict()),
  domain: text.strict(),
  reason: text.strict(),
})
export type NativeVerifyResult = RecordOf<typeof NativeVerifyResult>

interface Check {
  readonly authType: CertificationRequest['authType']
  readonly method: 'startRealName' | 'startRealHead'
  readonly token: CertificationToken
  /** What the user reads when the check does not even begin. */
  readonly fallback: string
}

/** Runs the phone's face check. Never rejects. A result that comes after the time limit goes to `late`. */
export function runNativeVerification(
  { authType, method, token, fallback }: Check,
  late: (result: NativeVerifyResult) => void,
): Promise<NativeVerifyResult> {
  log(`${method} invoke channel actionType=${authType} ${CertificationToken.print(token)}`)
  const failed = (message: string, code: string | null = null) => NativeVerifyResult.make({ message, code })
  const start = async () => {
    const args = { actionType: authType, token: { ...token } }
    try {
      return NativeVerifyResult.read((await platform.channels.invoke('native_realname', method, args)) ?? {})
    } catch (error) {
      log.error(`${method}: `, error)
      if (!(error instanceof ChannelError)) return failed(fallback)
      const words = error.code === NO_ANSWER ? LATE : parseString(error.message)
      return failed(words || fallback, error.code)
    }
  }
  return withTimeout<NativeVerifyResult>(
    async (answer) => answer(await start()),
    LIMIT_MS,
    failed(LATE, NO_ANSWER),
    late,
  )
}
