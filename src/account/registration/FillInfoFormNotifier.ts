import { dayText } from '~/core/calendar'
import type { Json } from '~/core/json'
import { Notifier } from '~/core/Notifier'
import { userScope } from '~/core/userScope'
import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import { ApiError } from '~/net/ApiError'
import { log } from '~/platform/log'
import { tellFailure } from '~/ui/feedback/errors'
import { completeRegistration } from './completeRegistration'
import { builtInNickname } from './nicknames'
import { type InitInfo, registrationApi, type SexType } from './registrationApi'

export interface FillInfoFormState {
  readonly isMale: boolean
  readonly nickname: string
  readonly inviteCode: string
  readonly birthday: Date | null
  /** The storage key of the uploaded portrait. */
  readonly headKey: string | null
  /** The portrait as it was chosen; it is shown also when its upload has failed. */
  readonly localHeadPath: string | null
  /** True while the portrait is being uploaded or the form is being sent. */
  readonly busy: boolean
}

/** The form for the first profile of a new user. */
export class FillInfoFormNotifier extends Notifier<FillInfoFormState> {
  /** The last nickname that was suggested for each sex. */
  readonly #suggestions: Record<SexType, string> = { MALE: '', FEMALE: '' }
  /** The nickname of their own that the user has written for each sex. */
  readonly #written: Record<SexType, string> = { MALE: '', FEMALE: '' }
  /** The service's answer completes the account even when the page has closed, but not after a logout. */
  readonly #session = userScope.signal
  readonly #closed = new AbortController()
  readonly #signal: AbortSignal
  /** The nicknames that were sent without an answer: the service may have the form, and refuse it the next time. */
  readonly #unanswered = new Set<string>()

  constructor(inviteCode: string | null, page: AbortSignal) {
    super({
      isMale: true,
      nickname: '',
      inviteCode: inviteCode ?? '',
      birthday: null,
      headKey: null,
      localHeadPath: null,
      busy: false,
    })
    this.#signal = AbortSignal.any([page, this.#session, this.#closed.signal])
  }

  /** Gives up the registration: an answer that is still under way may no longer log the user in. */
  close(): void {
    this.#closed.abort()
  }

  get #sex(): SexType {
    return this.state.isMale ? 'MALE' : 'FEMALE'
  }

  setNickname(nickname: string): void {
    const written = nickname.trim()
    this.#written[this.#sex] = written === this.#suggestions[this.#sex] ? '' : written
    this.patch({ nickname })
  }

  setInviteCode(inviteCode: string): void {
    this.patch({ inviteCode })
  }

  setBirthday(birthday: Date): void {
    this.patch({ birthday })
  }

  /** Takes a portrait that has been uploaded already. */
  setHead(headKey: string): void {
    this.patch({ headKey })
  }

  /** Chooses a sex, and brings back the nickname that the user has written for it, or that was suggested. */
  selectSex(isMale: boolean): void {
    if (isMale === this.state.isMale) return
    this.patch({ isMale })
    const nickname = this.#written[this.#sex] || this.#suggestions[this.#sex]
    if (nickname) this.patch({ nickname })
    else void this.requestRandomNickname()
  }

  /** The nickname that the user has written for the chosen sex; empty while it is only suggested. */
  get writtenNickname(): string {
    return this.#written[this.#sex]
  }

  /**
   * Asks the service for a nickname. The answer fills the field only if the sex is still the same and the user has
   * written no nickname.
   */
  async requestRandomNickname(): Promise<void> {
    const sex = this.#sex
    let nickname: string
    try {
      const answer = await registrationApi.fetchRandomNickname({ sexType: sex }, { signal: this.#signal })
      nickname = answer.nickname
    } catch (error) {
      log.error('随机昵称获取失败: ', error)
      nickname = builtInNickname(sex)
    }
    if (this.#signal.aborted || nickname === '') return
    this.#suggestions[sex] = nickname
    if (sex === this.#sex && !this.#written[sex]) this.patch({ nickname })
  }

  async uploadHead(path: string): Promise<void> {
    if (this.state.busy) return
    this.patch({ localHeadPath: path, headKey: null, busy: true })
    await this.#sendHead().catch((error) => tellFailure(error, '', this.#signal))
    if (!this.#signal.aborted) this.patch({ busy: false })
  }

  async #sendHead(): Promise<void> {
    const { localHeadPath, headKey } = this.state
    if (!localHeadPath || headKey) return
    const key = await new ObjectStorageUploader(this.#signal).uploadFile(
      localHeadPath,
      'user/head',
      '图片上传失败',
    )
    if (!this.#signal.aborted) this.patch({ headKey: key })
  }

  /** Sends the profile. The user then counts as logged in, and the route guard leads to the main tabs. */
  async submitProfile(): Promise<void> {
    if (this.state.busy) return
    this.patch({ busy: true })
    try {
      // A portrait that could not be uploaded gets another try; the profile does not depend on it.
      await this.#sendHead().catch((error) => log.error('头像上传失败: ', error))
      this.#signal.throwIfAborted()
      const info = this.#info()
      const answer = await this.#sendInfo(info)
      this.#signal.throwIfAborted()
      await completeRegistration(answer, info, this.#session)
    } catch (error) {
      tellFailure(error, '提交失败: ', this.#signal)
    } finally {
      this.patch({ busy: false })
    }
  }

  /** Sends the form. After a failure, checks whether the account is complete already: an answer may have been lost. */
  async #sendInfo(info: InitInfo): Promise<Json> {
    const options = { signal: this.#signal }
    try {
      return await registrationApi.submitInitInfo(info, options)
    } catch (error) {
      this.#signal.throwIfAborted()
      if (!(error instanceof ApiError)) this.#unanswered.add(info.nickname)
      const stored = await registrationApi.fetchStoredProfile({}, options).catch(() => null)
      const user = stored?.userBasic
      // Some services name an account at its first login: that name says nothing about the form.
      if (!user || !this.#unanswered.has(user.nickname)) throw error
      return { ...user }
    }
  }

  #info(): InitInfo {
    const { nickname, headKey, inviteCode, birthday } = this.state
    return {
      sexType: this.#sex,
      nickname: nickname.trim(),
      ...(headKey && { headPic: headKey }),
      ...(inviteCode.trim() && { inviteCode: inviteCode.trim() }),
      ...(birthday && { birthday: dayText(birthday) }),
    }
  }
}
