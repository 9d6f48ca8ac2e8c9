import type { ProfileAward, ProfileVoiceSign } from './EditableProfile'
import { EditProfileLabelRow } from './EditProfileLabelRow'
import css from './EditVoiceSignView.module.css'
import { ProfileAwardBadge } from './ProfileAwardBadge'

interface Props {
  award: ProfileAward | null | undefined
  voice: ProfileVoiceSign | null
  onTap: () => void
}

export function EditVoiceSignView({ award, voice, onTap }: Props) {
  const text = stateOf(voice)
  return (
    <section className={css.card}>
      <EditProfileLabelRow title="语音签名" award={<ProfileAwardBadge award={award} />} onTap={onTap}>
        <span className={css.state} data-refused={text === REFUSED}>
          {text}
        </span>
      </EditProfileLabelRow>
    </section>
  )
}

const REFUSED = '审核不通过'

function stateOf(voice: ProfileVoiceSign | null): string {
  if (!voice || (voice.voiceUrl === '' && voice.voiceStatus === '')) return '把你唱给Ta听'
  if (voice.voiceStatus === 'Pass') return `${voice.length}秒录音`
  return voice.voiceStatus === 'Wait' ? '审核中' : REFUSED
}
