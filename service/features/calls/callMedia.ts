import { readFile } from 'node:fs/promises'
import type { Resident } from '~/platform/browser/rtc/callFrames'
import { makeVoices, voiceFiles, voicePath } from '../../../art/calls/makeVoices.mjs'
import { type Face, portrait } from '../../../art/people/portrait'
import { group, image } from '../../../art/people/svg'
import { type FileCall, svg } from '../../files'
import type { StoredObject } from '../../ObjectStore'
import { ageOf, type Person } from '../../people/Person'

const FOLDER = '/cdn/calls/'
const faces: readonly Face[] = ['still', 'blink', 'murmur', 'speak']

/** What the app needs to play somebody who lives in the service. People without a checked name send no picture. */
export function residentInCall(person: Person, isVideoCall: boolean): Resident {
  const isVideo = isVideoCall && person.realName
  const picture = (name: string) => `${FOLDER}${person.id}/${name}.svg`
  return {
    voice: voiceFiles[person.sex === 'Female' ? 'woman' : 'man'].map(({ name }) => FOLDER + name),
    // Gives each person a slightly different voice.
    pitch: 0.94 + 0.03 * (person.id % 5),
    backdrop: isVideo ? picture('backdrop') : null,
    faces: isVideo ? faces.map(picture) : [],
  }
}

/**
 * Serves the lines of calls, which `npm start` has read aloud, and the pictures of the people who say them.
 */
export async function callFile({ name, world }: FileCall): Promise<StoredObject | null> {
  if (Object.values(voiceFiles).some((files) => files.some((file) => file.name === name))) {
    await makeVoices()
    return { type: 'audio/mpeg', bytes: await readFile(voicePath(name)) }
  }
  const [, id, layer] = /^(\d+)\/(\w+)\.svg$/.exec(name) ?? []
  const person = world.person(Number(id))
  if (!person || !layer) return null
  const face = faces.find((one) => one === layer)
  if (!face && layer !== 'backdrop') return null
  const { sex, kind } = person
  const look = { sex, age: ageOf(person, world.now()), ai: kind === 'ai', outfit: 91, face }
  const drawn = portrait(person.id, { ...look, layer: face ? 'person' : 'backdrop' })
  // The picture is as upright as that of a phone's camera; the person sits a step away from it.
  return svg(
    image(480, 960, group(drawn, face ? 'translate(-160 160) scale(2)' : 'translate(-240 0) scale(2.4)')),
  )
}
