import type { Person } from '../../people/Person'
import type { VoiceId } from '../../speech/speech'

const voices: Readonly<Record<Person['sex'], readonly VoiceId[]>> = {
  Female: ['warm-woman', 'bright-girl', 'calm-woman'],
  Male: ['clear-boy', 'sunny-man', 'deep-man'],
}

/** With which voice a companion speaks. */
export const voiceOf = ({ id, sex }: Person): VoiceId => voices[sex][id % 3] ?? 'warm-woman'
