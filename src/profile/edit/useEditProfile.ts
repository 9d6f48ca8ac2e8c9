import { useEffect } from 'react'
import { openPublishVideo, openRealNameAuth, openRealPeopleAuth } from '~/account/public'
import { usualBirthday } from '~/core/calendar'
import { tryParseDateTime } from '~/core/json'
import { educationOptions } from '~/core/optionLabels'
import { pickOneImage } from '~/media/pictures/pickImages'
import { uploadCover } from '~/media/upload/uploadCover'
import { withQuery } from '~/navigation/location'
import { push } from '~/navigation/navigation'
import { popupQueue } from '~/navigation/PopupQueue'
import { usePage } from '~/navigation/usePage'
import { usePageLoad } from '~/navigation/usePageLoad'
import { openVoiceSign } from '~/profile/public'
import { showActionSheet } from '~/ui/dialogs/showActionSheet'
import { showBirthdayPicker } from '~/ui/dialogs/showBirthdayPicker'
import { showOptionPicker } from '~/ui/dialogs/showOptionPicker'
import { showTwoLevelPicker } from '~/ui/dialogs/showTwoLevelPicker'
import { tellFailure } from '~/ui/feedback/errors'
import { runWithLoadingDialog } from '~/ui/feedback/loading'
import { showToast } from '~/ui/feedback/toast'
import { layers } from '~/ui/layers'
import { useGuarded } from '~/ui/useGuarded'
import { askForNewVoice } from './askForNewVoice'
import { changeAvatar } from './changeAvatar'
import type { ProfilePhotoItem } from './EditableProfile'
import { EditProfileNotifier } from './EditProfileNotifier'
import { buildProfessionPickerItems } from './profileOptions'
import { profileSaves, type StatusKey, statusRows } from './profileSaves'

const NO_PROFESSIONS = '职业数据加载失败'

/**
 * The profile, and what the rows of the editor do. One row works at a time: further taps are ignored meanwhile. A tap
 * that comes before the profile is loaded waits for it, and loads it again after a failure.
 */
export function useEditProfile() {
  const { signal } = usePage()
  const [{ phase }, editor] = usePageLoad((page) => new EditProfileNotifier(page))
  useEffect(() => void editor.professions(), [editor])
  useEffect(() => popupQueue().verified.subscribe(() => void editor.reloadChanged()), [editor])

  /** Opens the page that edits one text; the saved text is shown at once. */
  const editText = async (path: string, name: 'nickname' | 'mySign') => {
    const text = await push<string>(path)
    if (text !== undefined) editor.show({ [name]: text })
    else void editor.reloadChanged()
  }

  // The profile is loaded after each visit to another page, whatever that page gives back: the user may have changed
  // something there although the service's answer was lost. Most have only looked at their name or tags, and wait for
  // nothing.
  const actions = {
    avatar: () =>
      changeAvatar(signal, async (headPic, lostMark) => {
        editor.show({ headPic, ...(lostMark && { headRealPeople: false }) })
        if (lostMark) await editor.load()
      }),

    // A tap that has waited for the profile may find the verification passed.
    realPeople: async () => {
      if (editor.profile.headRealPeople) return
      await openRealPeopleAuth()
      await editor.load()
    },
    realName: async () => {
      if (editor.profile.realName) return
      await openRealNameAuth()
      await editor.load()
    },

    async photo({ logId }: ProfilePhotoItem) {
      const replace = async () => {
        const path = await pickOneImage(signal)
        if (!path) return
        const key = await runWithLoadingDialog('请稍后...', () => uploadCover(path, signal), signal)
        if (!signal.aborted) await editor.save(profileSaves.cover(key, logId))
      }
      if (!logId) return replace()
      await showActionSheet(
        [
          { text: '替换', action: replace },
          { text: '删除', highlighted: true, action: () => editor.save(profileSaves.deleteCover(logId)) },
        ],
        { signal },
      )
    },

    async displayVideo() {
      const { headRealPeople, realName } = editor.profile
      if (!headRealPeople || !realName) return showToast('请先完成真人认证和实名认证')
      await openPublishVideo()
      await editor.load()
    },

    async voice() {
      const { voice } = editor.profile
      if (voice?.voiceStatus === 'Wait') {
        // The review may have ended since. Without an answer the user has read that the load has failed.
        await editor.load()
        if (editor.profile.voice === voice) return
      }
      if (!(await askForNewVoice(editor.profile.voice, signal))) return
      await openVoiceSign()
      await editor.load()
    },

    nickname: () =>
      editText(withQuery('/update-nickname', { nickname: editor.profile.nickname }), 'nickname'),
    mySign: () => editText(withQuery('/update-sign', { sign: editor.profile.mySign }), 'mySign'),

    async homeTown() {
      const { homeTownProvince, homeTownCity } = editor.profile.homeTown
      let cities: Awaited<ReturnType<typeof editor.cities>>
      try {
        cities = await editor.cities()
      } catch (error) {
        tellFailure(error, '加载失败: ', signal)
        return
      }
      const initial = [homeTownProvince, homeTownCity]
      const chosen = await showTwoLevelPicker('选择家乡', cities, { initial, signal })
      if (!chosen) return
      const city = cities[chosen.first]?.children[chosen.second]?.value
      await editor.save(profileSaves.homeTown(editor.profile, city))
    },

    async birthday() {
      const isMale = editor.profile.currSexType !== 'Female'
      const initial = tryParseDateTime(editor.profile.birthday) ?? usualBirthday(isMale)
      const day = await showBirthdayPicker(initial, { signal })
      if (day) await editor.save(profileSaves.birthday(editor.profile, day))
    },

    async education() {
      const options = [...educationOptions].map(([value, label]) => ({ value, label }))
      const start = options.findIndex(({ value }) => value === editor.profile.schoolInfo.educationCode)
      const chosen = await showOptionPicker('选择学历', options, { start, signal })
      if (chosen) await editor.save(profileSaves.education(editor.profile, chosen.value))
    },

    async profession() {
      const types = buildProfessionPickerItems(await editor.professions())
      if (signal.aborted) return
      if (types.length === 0) return showToast(NO_PROFESSIONS)
      const { professionName } = editor.profile.profession
      const type = types.find(({ children }) => children.some(({ label }) => label === professionName))
      const initial = type ? [type.label, professionName] : []
      const chosen = await showTwoLevelPicker('选择职业', types, { initial, signal })
      if (!chosen) return
      await editor.save(profileSaves.profession(types[chosen.first]?.children[chosen.second]?.value))
    },

    async income() {
      const { incomeConfigList } = await editor.professions()
      if (signal.aborted) return
      if (incomeConfigList.length === 0) return showToast(NO_PROFESSIONS)
      const options = incomeConfigList.map((value) => ({ value, label: value.incomeText }))
      const start = options.findIndex(({ label }) => label === editor.profile.profession.incomeText)
      const chosen = await showOptionPicker('年收入', options, { start, signal })
      if (chosen) await editor.save(profileSaves.income(editor.profile, chosen.value))
    },

    async status(key: StatusKey) {
      const { title, part } = statusRows[key]
      const { statusDesc, statusList } = editor.profile[part]
      const options = statusList.map((value) => ({ value, label: value.statusDesc }))
      const start = options.findIndex(({ label }) => label === statusDesc)
      const chosen = await showOptionPicker(title, options, { start, signal })
      if (chosen) await editor.save(profileSaves.status(key, chosen.value))
    },

    async tags() {
      const tagList = await push<readonly string[]>('/update-interest-tag')
      if (tagList) editor.show({ tagInfo: { ...editor.profile.tagInfo, tagList } })
      else void editor.reloadChanged()
    },
  }

  const [run] = useGuarded(async (action: () => unknown) => {
    const { page } = layers.state
    await editor.loadIfNeeded()
    // Whoever has been away meanwhile, and is back, still wants it.
    if (layers.state.page === page && editor.state.phase === 'data') await action()
  })
  return {
    profile: editor.profile,
    isLoaded: phase === 'data',
    actions,
    run: (action: () => unknown) => void run(action),
  }
}
