import { Notifier } from '~/core/Notifier'
import { type Latest, latest, unawaited } from '~/core/signals'
import { sleepOrNetwork } from '~/core/sleepOrNetwork'
import { perUser } from '~/core/userScope'
import { TransportError } from '~/net/TransportError'
import { isOhos } from '~/platform/current'
import { log } from '~/platform/log'
import { tellFailure, whyFailed } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { layers } from '~/ui/layers'
import { allPermissionsGranted, requestPermissionsWithRationale } from '~/ui/permissions/requestPermissions'
import type { VerificationMode } from '../public'
import { announceVerified } from './announceVerified'
import { type NativeVerifyResult, runNativeVerification } from './runNativeVerification'
import { authTypes, type CertificationRequest, verificationApi } from './verificationApi'

interface VerifyPageState {
  /** Whether the user has accepted the agreement on face data. */
  readonly agreed: boolean
  readonly busy: boolean
  /** The last check that was saved after its page had stopped waiting. */
  readonly savedLate: Pick<CertificationRequest, 'authType'> | null
}

export interface VerifyOutcome {
  readonly success: boolean
  /** The result in words for the user. */
  readonly message: string
}

/** How long to wait before the result of a check is sent again. */
const AGAIN_MS = 10_000

const refusalIn = ({ message, status }: NativeVerifyResult): string =>
  message || (status === 'cancel' ? '认证取消' : '认证失败')
const refused = (message: string): VerifyOutcome => ({ success: false, message })
const passed: VerifyOutcome = { success: true, message: '认证成功' }

/** Proves the user's name or face. An agreement given on one page holds on the other, until the user logs out. */
export class VerifyAgreementNotifier extends Notifier<VerifyPageState> {
  readonly #checks: Latest
  /** The passed checks that are still to be sent again, one of each kind. */
  readonly #unsaved = new Map<string, CertificationRequest>()

  constructor(private readonly session: AbortSignal) {
    super({ agreed: false, busy: false, savedLate: null })
    this.#checks = latest(session)
  }

  setAgreed(): void {
    this.patch({ agreed: true })
  }

  toggleAgreed(): void {
    this.patch({ agreed: !this.state.agreed })
  }

  async verifyRealName(
    mode: VerificationMode,
    name: string,
    idNumber: string,
    page: AbortSignal,
  ): Promise<VerifyOutcome> {
    const [realName, certNum] = [name.trim(), idNumber.trim()]
    if (!realName) return refused('请输入你的真实姓名')
    if (!certNum) return refused('请输入你的身份证号')
    return this.#verify({ authType: authTypes[mode], realName, certNum }, page, {
      method: 'startRealName',
      fallback: '实名认证启动失败',
      failed: '认证失败: ',
    })
  }

  verifyRealHead(mode: VerificationMode, page: AbortSignal): Promise<VerifyOutcome> {
    return this.#verify({ authType: authTypes[mode], realName: '', certNum: '' }, page, {
      method: 'startRealHead',
      fallback: '真人认证启动失败',
      failed: '认证失败，请稍后重试',
    })
  }

  async #verify(
    request: CertificationRequest,
    page: AbortSignal,
    way: {
      method: 'startRealName' | 'startRealHead'
      fallback: string
      failed: string
    },
  ): Promise<VerifyOutcome> {
    const check = this.#checks.next()
    this.patch({ busy: true })
    try {
      const signal = AbortSignal.any([check, layers.here])
      const token = await verificationApi.getCertificationToken(request, { signal })
      signal.throwIfAborted()
      if (token.need) {
        if (!isOhos() && !allPermissionsGranted(await requestPermissionsWithRationale(['camera'])))
          return refused('请先开启相机权限')
        if (page.aborted) return refused('认证页面已关闭')
        const { authType } = request
        const result = await runNativeVerification(
          { authType, token, method: way.method, fallback: way.fallback },
          (late) => {
            if (check.aborted) return
            if (late.shouldSave) void this.#saveLate(request)
            else showToast(refusalIn(late))
          },
        )
        check.throwIfAborted()
        if (!result.shouldSave) return refused(refusalIn(result))
      }
      return (await this.#save(request)) ? passed : refused('网络中断，恢复后将自动提交认证结果')
    } catch (error) {
      return refused(whyFailed(error, way.failed))
    } finally {
      if (!check.aborted) this.patch({ busy: false })
    }
  }

  /**
   * Saves a passed check. Gives false when the answer is lost: the result is sent again and again, at the latest when
   * the network is back, whatever other check the user begins meanwhile, unless they pass one of the same kind.
   */
  async #save(request: CertificationRequest): Promise<boolean> {
    try {
      await verificationApi.saveCertificationResult(request, { signal: this.session })
      this.#unsaved.delete(request.authType)
      return true
    } catch (error) {
      if (!(error instanceof TransportError)) throw error
      this.#unsaved.set(request.authType, request)
      const again = sleepOrNetwork(AGAIN_MS, this.session).then(async () => {
        if (this.#unsaved.get(request.authType) === request) await this.#saveLate(request)
      })
      unawaited(again, (failure) => log.error('A verification is not sent again', failure))
      return false
    }
  }

  /** Saves a passed check for which no page waits any more. Its page closes, if it is still open. */
  async #saveLate(request: CertificationRequest): Promise<void> {
    try {
      if (!(await this.#save(request))) return
      showToast(passed.message)
      announceVerified()
      this.patch({ savedLate: { authType: request.authType } })
    } catch (error) {
      tellFailure(error, '认证失败，请稍后重试')
    }
  }
}

export const verifyAgreementProvider = perUser((signal) => new VerifyAgreementNotifier(signal))
