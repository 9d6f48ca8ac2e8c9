import { useEffect, useRef, useState } from 'react'
import { usualBirthday } from '~/core/calendar'
import { pickAndCropImage } from '~/media/crop/cropImageFile'
import { go } from '~/navigation/navigation'
import { useBack, usePage } from '~/navigation/usePage'
import { showBirthdayPicker } from '~/ui/dialogs/showBirthdayPicker'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { runWithLoadingDialog } from '~/ui/feedback/loading'
import { showToast } from '~/ui/feedback/toast'
import { dismissKeyboard } from '~/ui/helpers/dismissKeyboard'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import { logout } from '../session/logout'
import { FillInfoFormNotifier } from './FillInfoFormNotifier'
import { keepRegistration } from './keepRegistration'

export const NICKNAME_LENGTH = 10

export interface FillInfoParameters {
  readonly needInviteCode: boolean
  readonly inviteCode: string | null
  /** The user has to confirm the sex before it is sent: it can't be changed later. */
  readonly confirmSex: boolean
}

/** The registration form and what its controls do. Each edition lays it out in its own way. */
export function useFillInfoForm({ inviteCode, confirmSex }: FillInfoParameters) {
  const { signal } = usePage()
  const [form] = useState(() => new FillInfoFormNotifier(inviteCode, signal))
  const state = useWatch(form)
  const forget = useRef(() => {})
  useEffect(() => {
    void form.requestRandomNickname()
    forget.current = keepRegistration(form, signal)
  }, [form, signal])

  const [pickBirthday] = useGuarded(async () => {
    dismissKeyboard()
    const day = await showBirthdayPicker(state.birthday ?? usualBirthday(state.isMale), { signal })
    if (day) form.setBirthday(day)
  })

  const [pickAndUploadAvatar] = useGuarded(async () => {
    dismissKeyboard()
    const path = await pickAndCropImage(signal)
    if (path) await form.uploadHead(path)
  })

  const [onSubmitPressed] = useGuarded(async () => {
    dismissKeyboard()
    if (state.nickname.trim() === '') return showToast('请输入昵称')
    if (!state.isMale && !state.birthday) return pickBirthday()
    if (confirmSex) {
      const sex = state.isMale ? '男' : '女'
      if (!(await showConfirmDialog(`当前选择性别${sex}，注册后不可更改`, { signal }))) return
    }
    await form.submitProfile()
  })

  const [confirmExit] = useGuarded(async () => {
    const leaves = await showConfirmDialog('退出后需要重新登录，确定退出吗？', { title: '退出提示', signal })
    if (!leaves) return
    form.close()
    forget.current()
    await runWithLoadingDialog('请稍后...', logout, signal)
    if (!signal.aborted) go('/login')
  })
  useBack(() => {
    void confirmExit()
    return true
  })

  return { form, state, pickBirthday, pickAndUploadAvatar, onSubmitPressed, confirmExit }
}
