import { AiVoiceOption } from '~/ai/models/AiHallRobot'
import type { FileMaker } from '../../files'
import { inWorker } from '../../inWorker'
import type { StoredObject } from '../../ObjectStore'
import type { Person } from '../../people/Person'
import type { World } from '../../world'
import { companionStore } from './CompanionStore'
import { voices } from './voices'

const FOLDER = 'speech/'
const LONGEST = 300
const REMEMBERED = 200

const readAloud = inWorker(new URL('./speechWorker.mjs', import.meta.url))
const spoken = new Map<string, Promise<StoredObject>>()

/**
 * The path of a file in which a voice reads the text; the file is made when somebody asks for it. The path carries the
 * text, so the file can be made again after the service has been started anew.
 */
export const speechOf = (text: string, voiceId: string): string =>
  `${FOLDER}${voiceId}/${speakable(text)}.mp3`

/** Makes the file of a path ahead of time, so that nobody has to wait for it. */
export const readAhead = (path: string): void => void read(path.slice(FOLDER.length))?.catch(() => {})

/** Serves the files that `speechOf` names, below /cdn/speech/. */
export const speechFile: FileMaker = ({ name }) => read(name)

function read(name: string): Promise<StoredObject> | null {
  const [, id, text = ''] = /^([a-z-]+)\/(.+)\.mp3$/.exec(name) ?? []
  const voice = voices.find(({ voiceId }) => voiceId === id)
  if (!voice || text !== speakable(text)) return null
  const known = spoken.get(name)
  if (known) return known
  const sentences = text.match(/[^。！？]+[。！？]*/g) ?? [text]
  const made = readAloud(() => ({ sentences, sex: voice.sex, pitch: voice.pitch })).then((bytes) => ({
    type: 'audio/mpeg',
    bytes,
  }))
  spoken.set(name, made)
  made.catch(() => spoken.delete(name))
  if (spoken.size > REMEMBERED) spoken.delete(spoken.keys().next().value!)
  return made
}

/** The id of the voice with which a companion speaks. */
export const voiceOf = (world: World, { id }: Person): string =>
  companionStore(world).find(id)?.character.voiceId || voices[0].voiceId

const sample = '你好呀，我是你的AI伙伴。以后就用这个声音陪你聊天，好不好？'

export const voiceOptions = (): AiVoiceOption[] =>
  voices.map(({ voiceId, voiceName }) =>
    AiVoiceOption.make({ voiceId, voiceName, demoFileUrl: speechOf(sample, voiceId) }),
  )

/** Leaves only what can be read aloud: no emoji, and no sign that has a meaning in an address. */
const speakable = (text: string): string =>
  text
    .replace(/[.!?~～…\n]+/g, (mark) => (mark.includes('?') ? '？' : '。'))
    .replace(/[,;:]/g, '，')
    .replace(/[^\p{Script=Han}A-Za-z0-9，。！？、；：]+/gu, ' ')
    .replace(/^[，。！？、；： ]+/, '')
    .slice(0, LONGEST)
    .trim() || '嗯。'
