import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showToast } from '~/ui/feedback/toast'
import { VoiceSignView } from '../voice/VoiceSignView'
import css from './askForNewVoice.module.css'
import type { ProfileVoiceSign } from './EditableProfile'

/** Tells the user what has become of their voice sign. Resolves with true when they want to record a new one. */
export async function askForNewVoice(voice: ProfileVoiceSign | null, signal: AbortSignal): Promise<boolean> {
  if (!voice || (voice.voiceStatus === '' && voice.voiceUrl === '')) return true
  if (voice.voiceStatus === 'Wait') {
    showToast('语音签名正在审核中')
    return false
  }
  const passed = voice.voiceStatus === 'Pass'
  const refusal = voice.remark ? `由于${voice.remark}，请重新录制` : '请重新录制'
  const again = await showConfirmDialog(
    <div className={css.voice}>
      <VoiceSignView url={voice.voiceUrl} seconds={voice.length} />
      <p>{passed ? '每周只能修改3次语音签名' : refusal}</p>
    </div>,
    {
      title: passed ? '审核通过' : '审核未通过',
      confirmText: '重新录制',
      cancelText: passed ? '知道了' : '取消',
      signal,
    },
  )
  return again === true
}
