import { dayText, usualBirthday } from '~/core/calendar'
import { tryParseDateTime } from '~/core/json'
import { educationOptions, marriageStatusOptions } from '~/core/optionLabels'
import { pickAndCropImage } from '~/media/crop/cropImageFile'
import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import { showBirthdayPicker } from '~/ui/dialogs/showBirthdayPicker'
import { type OptionItem, showOptionPicker } from '~/ui/dialogs/showOptionPicker'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { Asset } from '~/ui/pictures/Asset'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import type { AiVoiceOption } from '../models/AiHallRobot'
import { type AiCharacterForm, limits } from './AiCharacterForm'
import css from './BasicSection.module.css'
import {
  AiFieldLabel,
  AiFormCard,
  AiGenderRow,
  AiHeadAvatar,
  AiPickerRow,
  AiProfileInputRow,
} from './formViews'
import { pickVoice } from './pickVoice'

interface Props {
  form: AiCharacterForm
  voices: readonly AiVoiceOption[]
  /** The page's signal. */
  signal: AbortSignal
}

/** The part of the form that says who the companion is. Name and sex can't be changed once the companion is made. */
export function BasicSection({ form, voices, signal }: Props) {
  const state = useWatch(form)
  const [pickHeadPicture, uploading] = useGuarded(async () => {
    const path = await pickAndCropImage(signal)
    if (!path) return
    await form.whileUploading(async () => {
      const headPic = await new ObjectStorageUploader(signal).uploadFile(
        path,
        'user/cover',
        '上传失败，请稍后重试',
      )
      signal.throwIfAborted()
      form.set({ headPic })
    })
  })
  const pickBirthday = async () => {
    const start = tryParseDateTime(state.birthday) ?? usualBirthday(form.isMaleCharacter)
    const day = await showBirthdayPicker(start, { note: '', signal })
    if (day) form.set({ birthday: dayText(day) })
  }
  const chooseVoice = async () => {
    const voice = await pickVoice(voices, state.voiceId, signal)
    if (voice) form.set({ voiceId: voice.voiceId, voiceName: voice.voiceName })
  }
  const pickEducation = async () => {
    const chosen = await pickOption('选择学历', educationOptions, state.education, signal)
    if (chosen) form.set({ education: chosen.value, educationLabel: chosen.label })
  }
  const pickMarriage = async () => {
    const chosen = await pickOption('选择婚恋', marriageStatusOptions, state.marriageStatus, signal)
    if (chosen) form.set({ marriageStatus: chosen.value, marriageLabel: chosen.label })
  }

  return (
    <div className={css.section}>
      <button
        type="button"
        className={css.head}
        aria-label="上传头像"
        aria-busy={uploading}
        onClick={() => void pickHeadPicture()}
      >
        <AiHeadAvatar picture={state.headPic} />
        {uploading && (
          <span className={css.veil}>
            <LoadingSpinner size={28} color="var(--white)" />
          </span>
        )}
        <Asset name="assets/images/ai/ic_ai_head_camera.webp" width={28} height={28} className={css.camera} />
      </button>
      <AiFormCard>
        <div className={css.room}>
          <AiFieldLabel label="头像" required />
        </div>
        {form.robotId === 0 && (
          <>
            <AiProfileInputRow
              label="昵称"
              required
              value={state.nickname}
              maxLength={limits.nickname}
              onChange={(nickname) => form.set({ nickname })}
            />
            <AiGenderRow sex={state.sex} onChange={(sex) => form.set({ sex })} />
          </>
        )}
        <AiPickerRow label="生日" required value={state.birthday} onTap={() => void pickBirthday()} />
        <AiPickerRow label="音色" required value={state.voiceName} onTap={() => void chooseVoice()} />
        <AiProfileInputRow
          label="职业"
          required
          value={state.profession}
          maxLength={limits.profession}
          onChange={(profession) => form.set({ profession })}
        />
        <AiPickerRow label="学历" required value={state.educationLabel} onTap={() => void pickEducation()} />
        <AiPickerRow label="婚恋" value={state.marriageLabel} onTap={() => void pickMarriage()} />
      </AiFormCard>
    </div>
  )
}

/** Lets the user choose an option on a wheel, which begins at the option chosen before. */
function pickOption(
  title: string,
  options: ReadonlyMap<string, string>,
  current: string,
  signal: AbortSignal,
): Promise<OptionItem<string> | null> {
  const items = [...options].map(([value, label]) => ({ value, label }))
  return showOptionPicker(title, items, {
    start: Math.max(
      0,
      items.findIndex(({ value }) => value === current),
    ),
    signal,
  })
}
