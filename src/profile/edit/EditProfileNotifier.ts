import { AsyncNotifier } from '~/core/AsyncNotifier'
import { userScope } from '~/core/userScope'
import { askAgainIfLost } from '~/net/askAgainIfLost'
import { TransportError } from '~/net/TransportError'
import { tellFailure } from '~/ui/feedback/errors'
import { runWithLoadingDialog } from '~/ui/feedback/loading'
import { showToast } from '~/ui/feedback/toast'
import { profileApi } from '../profileApi'
import { EditableProfile } from './EditableProfile'
import { buildCityPickerItems, type CityOption, type PickerNode, ProfessionConfig } from './profileOptions'
import type { ProfileSave } from './profileSaves'

/**
 * The user's own profile while the editor is open. Each choice is saved when it is made, and the profile is then loaded
 * anew, so that the page shows what the service has.
 */
export class EditProfileNotifier extends AsyncNotifier<EditableProfile> {
  #professions = ProfessionConfig.missing
  #cities: readonly PickerNode<CityOption>[] = []

  constructor(private readonly page: AbortSignal) {
    super((signal) => profileApi.requestEditBasic({}, { signal }), page)
  }

  /** The loaded profile; all defaults before the first load. */
  get profile(): EditableProfile {
    return this.state.data ?? EditableProfile.missing
  }

  /** Loads the profile. After a failure the shown profile stays, and the user is told that the load has failed. */
  override async load(): Promise<void> {
    const { state } = this
    await super.load()
    // A newer load may have taken its place, as when a verification has just been saved.
    await this.settled()
    if (this.state === state && !this.page.aborted) showToast('加载失败，请稍后重试')
  }

  /** Shows a value that has been saved elsewhere. */
  show(fields: Partial<EditableProfile>): void {
    this.publish({ phase: 'data', data: { ...this.profile, ...fields } })
    this.dropLoad()
  }

  /** Gives the professions and incomes to choose from. Loads them if they are missing; both may stay empty. */
  async professions(): Promise<ProfessionConfig> {
    const { professionConfigList, incomeConfigList } = this.#professions
    if (professionConfigList.length === 0 || incomeConfigList.length === 0) {
      try {
        this.#professions = await profileApi.requestInitProfession({}, { signal: this.page })
      } catch {
        // The caller finds the lists empty, and tells the user.
      }
    }
    return this.#professions
  }

  /** Gives the provinces and their cities, which are loaded once. Rejects when the load fails. */
  async cities(): Promise<readonly PickerNode<CityOption>[]> {
    if (this.#cities.length === 0) {
      const load = () => profileApi.requestInitHomeTown({}, { signal: this.page })
      this.#cities = buildCityPickerItems(await runWithLoadingDialog('加载中...', load, this.page))
    }
    return this.#cities
  }

  /** Sends a change and loads the profile anew. Shows a text instead, and does nothing for null. Never rejects. */
  async save(save: ProfileSave | string | null): Promise<void> {
    if (save === null) return
    if (typeof save === 'string') return showToast(save)
    const { send, failed, once } = save
    try {
      await (once ? send() : askAgainIfLost(send, userScope.signal))
    } catch (error) {
      // Also to a user who has left the page by now: they take the change for saved.
      tellFailure(error, failed)
      // Only the answer may have been lost: whoever sees their picture in the album doesn't add it again.
      if (error instanceof TransportError) await super.load()
      return
    }
    await this.load()
    if (!this.page.aborted) showToast(save.done)
  }
}
