import { ProfileVoiceSign } from '~/profile/edit/EditableProfile'
import { VOICE_SECONDS } from '../../people/hum'
import type { Person } from '../../people/Person'
import { SeededRandom } from '../../people/random'
import { perWorld, type World } from '../../world'
import { reviewLater } from '../verification/reviews'

/** The answers about how a person lives, with their codes. */
export const lifeOptions = {
  live: { Alone: '独居', Shared: '和朋友合租', Parents: '和父母同住', Partner: '和伴侣同住' },
  house: { Bought: '已购房', None: '暂未购房', Planned: '打算购房' },
  car: { Bought: '已购车', None: '暂未购车', Planned: '打算购车' },
} as const
export type LifeQuestion = keyof typeof lifeOptions

/** What a person has told about themselves beyond what `Person` holds. */
export interface OwnProfile {
  /** The code of each answer; "" for a question without an answer. */
  readonly life: Record<LifeQuestion, string>
  voice: ProfileVoiceSign | null
  wechat: string
  /** The ids of the person's photos, by which requests name them. */
  photoIds: number[]
}

class OwnProfiles {
  readonly #all = new Map<number, OwnProfile>()
  #nextPhotoId = 501

  constructor(private readonly world: World) {}

  of(person: Person): OwnProfile {
    const profile = this.#all.get(person.id) ?? this.#begin(person)
    this.#all.set(person.id, profile)
    return profile
  }

  /** Adds a photo to a person's page, or replaces the photo with the id `replaced`. */
  setPhoto(person: Person, key: string, replaced: number): void {
    const { photoIds } = this.of(person)
    const at = photoIds.indexOf(replaced)
    if (at >= 0) person.photos[at] = key
    else {
      person.photos.push(key)
      photoIds.push(this.#nextPhotoId++)
    }
  }

  deletePhoto(person: Person, id: number): void {
    const { photoIds } = this.of(person)
    const at = photoIds.indexOf(id)
    if (at < 0) return
    photoIds.splice(at, 1)
    person.photos.splice(at, 1)
  }

  /** Changes the person's voice sign. Others hear it once it has passed its review. */
  setVoice(person: Person, voiceUrl: string, length: number): void {
    const profile = this.of(person)
    const voice = ProfileVoiceSign.make({ voiceUrl, length })
    profile.voice = voice
    reviewLater(this.world, ({ status, reason }) => {
      if (profile.voice === voice) profile.voice = { ...voice, voiceStatus: status, remark: reason }
    })
  }

  /** The first profile of a person: people who live in the service have answered everything, new users nothing. */
  #begin(person: Person): OwnProfile {
    const random = new SeededRandom(person.id)
    // All of them are single or divorced.
    const answersTo = (question: LifeQuestion) =>
      Object.keys(lifeOptions[question]).filter((code) => code !== 'Partner')
    const answer = (question: LifeQuestion) =>
      person.hasPast && person.kind === 'human' ? random.pick(answersTo(question)) : ''
    return {
      life: { live: answer('live'), house: answer('house'), car: answer('car') },
      voice:
        person.hasPast && random.chance(0.7)
          ? ProfileVoiceSign.make({
              length: VOICE_SECONDS,
              voiceStatus: 'Pass',
              voiceUrl: `people/${person.id}/voice.wav`,
            })
          : null,
      wechat: '',
      photoIds: person.photos.map(() => this.#nextPhotoId++),
    }
  }
}

export const ownProfiles = perWorld((world) => new OwnProfiles(world))

/** An answer in words; "" for an unknown code. */
export const lifeText = (question: LifeQuestion, code: string): string =>
  (lifeOptions[question] as Record<string, string>)[code] ?? ''
