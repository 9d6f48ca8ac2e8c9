import type { FileMaker } from '../files'
import { inWorker } from '../inWorker'
import type { StoredObject } from '../ObjectStore'

/** The voices that a companion can have, and how much higher they are than the one that reads for them. */
const voices = {
  'warm-woman': { speaker: 'woman', pitch: 0.98 },
  'bright-girl': { speaker: 'woman', pitch: 1.12 },
  'calm-woman': { speaker: 'woman', pitch: 0.91 },
  'clear-boy': { speaker: 'man', pitch: 1.16 },
  'sunny-man': { speaker: 'man', pitch: 1.04 },
  'deep-man': { speaker: 'man', pitch: 0.9 },
} as const
export type VoiceId = keyof typeof voices

const FOLDER = 'speech/'
const LONGEST = 300
const REMEMBERED = 200

const read = inWorker(new URL('./speechWorker.mjs', import.meta.url))
const spoken = new Map<string, Promise<StoredObject>>()

/**
 * The path of a file in which somebody says the text; it is begun at once. The path carries the text, so that an old
 * one can be heard after a new start too.
 */
export function speechOf(text: string, voice: VoiceId): string {
  const path = `${voice}/${speakable(text)}.mp3`
  make(path, speakable(text), voice).catch(() => {})
  return FOLDER + path
}

/** The files that `speechOf` names, below /cdn/speech/. */
export const speechFile: FileMaker = ({ name }) => {
  const [, voice = '', text = ''] = /^([a-z-]+)\/(.+)\.mp3$/.exec(name) ?? []
  if (!Object.hasOwn(voices, voice) || text !== speakable(text)) return null
  return make(name, text, voice as VoiceId)
}

function make(path: string, text: string, voice: VoiceId): Promise<StoredObject> {
  const known = spoken.get(path)
  if (known) return known
  const sentences = text.match(/[^。！？]+[。！？]*/g) ?? [text]
  const made = read(() => ({ sentences, ...voices[voice] })).then((bytes) => ({ type: 'audio/mpeg', bytes }))
  spoken.set(path, made)
  made.catch(() => spoken.delete(path))
  if (spoken.size > REMEMBERED) spoken.delete(spoken.keys().next().value!)
  return made
}

/** Only what can be read aloud: no emoji, and nothing that means something in an address. */
const speakable = (text: string): string =>
  text
    .replace(/[.!?~～…\n]+/g, (mark) => (mark.includes('?') ? '？' : '。'))
    .replace(/[,;:]/g, '，')
    .replace(/[^\p{Script=Han}A-Za-z0-9，。！？、；：]+/gu, ' ')
    .replace(/^[，。！？、；： ]+/, '')
    .slice(0, LONGEST)
    .trim() || '嗯。'
