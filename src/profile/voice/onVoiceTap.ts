import { normalizeCdnUrl } from '~/net/cdn'
import { log } from '~/platform/log'
import { PlaybackBlockedError } from '~/platform/Platform'
import { openVoiceSign } from '~/profile/public'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import type { PersonalInfo, PersonalVoice } from '../home/PersonalInfo'
import type { VoiceSignPlayer } from './VoiceSignPlayer'

/** Whether there is a voice sign that its review allows to be played. */
export const canPlayVoice = (voice: PersonalVoice | null): voice is PersonalVoice =>
  voice !== null && voice.voiceUrl.trim() !== '' && ['', 'pass'].includes(voice.voiceStatus.toLowerCase())

/** Plays or pauses the voice sign of a home page. On their own page, users without a voice sign can record one. */
export async function onVoiceTap(
  detail: PersonalInfo,
  player: VoiceSignPlayer,
  page: AbortSignal,
): Promise<void> {
  const { voice, isSelf } = detail
  log(
    `[PersonalVoice] tap hasVoice=${Boolean(voice?.voiceUrl.trim())} voiceStatus=${voice?.voiceStatus ?? ''} voiceLength=${voice?.length ?? 0} isSelf=${isSelf}`,
  )
  if (!canPlayVoice(voice)) {
    log('[PersonalVoice] blocked by canPlay=false')
    if (isSelf) void openVoiceSign()
    else showToast('对方还没有语音签名')
    return
  }
  if (player.state.playing) {
    log('[PersonalVoice] pause current playback')
    return player.pause()
  }
  const url = normalizeCdnUrl(voice.voiceUrl.trim())
  try {
    log(`[PersonalVoice] resolved url=${url}`)
    await player.play(url)
    log('[PersonalVoice] play() returned successfully')
  } catch (error) {
    if (!(error instanceof PlaybackBlockedError)) tellFailure(error, '语音播放失败: ', page)
  }
}
