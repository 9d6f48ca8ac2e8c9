import { parseString } from '~/core/json'
import { keepForm } from '~/core/keepForm'
import type { FillInfoFormNotifier } from './FillInfoFormNotifier'

/**
 * Keeps what a new user has filled in for their next login: an unfinished registration ends with the app. Gives a
 * function that forgets it.
 */
export const keepRegistration = (form: FillInfoFormNotifier, page: AbortSignal): (() => void) =>
  keepForm(
    form,
    {
      key: 'registration',
      write: ({ isMale, inviteCode, birthday, headKey }) => ({
        isMale,
        nickname: form.writtenNickname,
        inviteCode,
        birthday,
        headKey,
      }),
      read({ isMale, nickname, inviteCode, birthday, headKey }) {
        form.selectSex(isMale === true)
        if (nickname) form.setNickname(parseString(nickname))
        if (inviteCode) form.setInviteCode(parseString(inviteCode))
        if (birthday) form.setBirthday(new Date(parseString(birthday)))
        if (headKey) form.setHead(parseString(headKey))
      },
    },
    page,
  )
