import { dayText } from '~/core/calendar'
import { type ProfileChange, profileApi } from '../profileApi'
import type { EditableProfile, ProfileStatusOption } from './EditableProfile'
import type { CityOption, ProfessionConfig, ProfessionOption } from './profileOptions'

/** A change of the profile, ready to be sent. */
export interface ProfileSave {
  /** Sends the change. Goes on when the page closes, since the user has made the choice. */
  readonly send: () => Promise<unknown>
  /** What the user reads once the change is saved. */
  readonly done: string
  /** What the user reads before the reason of a failure. */
  readonly failed?: string
  /** Whether a request with a lost answer is not repeated: a picture would be in the album twice. */
  readonly once?: boolean
}

const NOT_SAVED = '保存失败: '

const update = (change: ProfileChange, done: string): ProfileSave => ({
  send: () => profileApi.requestProfileUpdate(change),
  done,
  failed: NOT_SAVED,
})

/** The rows with a choice among the service's answers: the title of each, and the profile's part that holds them. */
export const statusRows = {
  liveStatus: { title: '居住情况', part: 'liveInfo' },
  houseStatus: { title: '购房情况', part: 'houseInfo' },
  carStatus: { title: '购车情况', part: 'carInfo' },
} as const
export type StatusKey = keyof typeof statusRows

/**
 * What each choice on the page sends. Null when the profile has the value already; a text for the user when the choice
 * can't be sent.
 */
export const profileSaves = {
  birthday(now: EditableProfile, day: Date): ProfileSave | null {
    const birthday = dayText(day)
    return birthday === now.birthday ? null : update({ birthday }, '生日更新成功')
  },

  status: (key: StatusKey, { statusCode }: ProfileStatusOption): ProfileSave =>
    update({ [key]: statusCode }, `${statusRows[key].title}更新成功`),

  education(now: EditableProfile, education: string): ProfileSave | null {
    if (education === now.schoolInfo.educationCode) return null
    return {
      send: () => profileApi.requestSaveSchool({ education }),
      done: '学历更新成功',
      failed: NOT_SAVED,
    }
  },

  profession(chosen: ProfessionOption | undefined): ProfileSave | string {
    if (!chosen || chosen.professionId < 1) return '未找到对应的职业'
    const { professionId } = chosen
    return {
      send: () => profileApi.requestSaveProfession({ professionId }),
      done: '职业更新成功',
      failed: '更新失败: ',
    }
  },

  income(
    now: EditableProfile,
    chosen: ProfessionConfig['incomeConfigList'][number],
  ): ProfileSave | string | null {
    const { professionId, incomeText } = now.profession
    if (chosen.incomeText === incomeText) return null
    if (professionId < 1) return '请先选择职业'
    return {
      send: () => profileApi.requestSaveProfession({ professionId, income: chosen.incomeCode }),
      done: '年收入更新成功',
      failed: NOT_SAVED,
    }
  },

  homeTown(now: EditableProfile, chosen: CityOption | undefined): ProfileSave | string | null {
    if (!chosen || chosen.cityId < 1) return '未找到对应的城市'
    const { cityId } = chosen
    if (cityId === now.homeTown.homeTownId) return null
    return {
      send: () => profileApi.requestSaveHomeTown({ cityId }),
      done: '家乡更新成功',
    }
  },

  /** Puts a picture into the album; `logId` names the picture that it replaces, null means an empty place. */
  cover: (coverPic: string, logId: number | null): ProfileSave => ({
    send: () => profileApi.requestUpdateCover({ coverPic, ...(logId && { logId }) }),
    done: '封面更新成功',
    once: true,
  }),

  deleteCover: (logId: number): ProfileSave => ({
    send: () => profileApi.requestUpdateCover({ logId }),
    done: '封面已删除',
    once: true,
  }),
}
