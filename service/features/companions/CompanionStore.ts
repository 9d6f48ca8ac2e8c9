import { AiCoverPic, AiHallRobot, splitTags } from '~/ai/models/AiHallRobot'
import { educationOptions, marriageStatusOptions } from '~/core/optionLabels'
import { dayOf } from '../../dates'
import type { Person, Sex } from '../../people/Person'
import { blankPerson, FIRST_COMPANION } from '../../people/people'
import { perWorld, type World } from '../../world'
import { reviewLater } from '../verification/reviews'
import { CompanionMind } from './CompanionMind'
import { type SeededCharacter, seededCharacters } from './seededCharacters'
import { voices } from './voices'

export const MAX_OWN = 5

export interface Companion {
  character: AiHallRobot
  readonly knows: string
  /** The id that the maker's app has given to the making of this companion. */
  readonly attemptId?: string
  /** Why only its maker can meet the companion; null once everybody can. */
  refusal: 'reviewing' | 'refused' | null
}

/** The fields of a character that its maker fills in. */
export type CharacterForm = Pick<
  AiHallRobot,
  | ('headPic' | 'nickName' | 'sex' | 'birthday' | 'voiceId' | 'voiceName' | 'profession' | 'education')
  | ('marriageStatus' | 'character' | 'hobby' | 'speakStyle' | 'robotRole' | 'youAreRobot' | 'robotAreYou')
  | ('robotFamily' | 'robotDream' | 'intro' | 'prologue')
>

/** All companions: those of the service, and those that users have made. */
class CompanionStore {
  readonly #all = new Map<number, Companion>()
  readonly #minds = new Map<string, CompanionMind>()
  #nextId: number
  #nextCoverId = 1

  constructor(private readonly world: World) {
    for (const person of world.people.values()) {
      if (person.kind === 'ai') this.#all.set(person.id, seeded(person, world.now()))
    }
    this.#nextId = FIRST_COMPANION + this.#all.size
  }

  find(id: number): Companion | null {
    return this.#all.get(id) ?? null
  }

  /** The companions that everybody can meet: the newest of the users first, then the most loved. */
  onSquare(): AiHallRobot[] {
    return [...this.#all.values()]
      .filter(({ refusal }) => refusal === null)
      .map(({ character }) => character)
      .sort((a, b) => Number(b.createId > 0) - Number(a.createId > 0) || b.chatCount - a.chatCount)
  }

  ownedBy(userId: number): Companion[] {
    return [...this.#all.values()].filter(({ character }) => character.createId === userId)
  }

  /** Makes a companion of a user's. Only its maker can meet it until it has been reviewed. Gives its id. */
  create(owner: Person, form: CharacterForm, attemptId = ''): number {
    const id = this.#nextId++
    const now = this.world.now()
    const person: Person = { ...blankPerson(id, null, now), kind: 'ai', regComplete: true, onlyFor: owner.id }
    this.world.people.set(id, person)
    const companion: Companion = {
      character: AiHallRobot.make({
        robotId: id,
        createId: owner.id,
        createName: owner.nickname,
        createTime: dayOf(now),
      }),
      knows: '',
      attemptId,
      refusal: 'reviewing',
    }
    this.#all.set(id, companion)
    this.edit(id, form)
    this.#review(companion, person)
    return id
  }

  edit(id: number, form: CharacterForm): void {
    this.#change(id, (character) => withLabels({ ...character, ...form }))
  }

  /** Changes a companion. One that the review has refused is reviewed anew. */
  #change(id: number, change: (character: AiHallRobot) => AiHallRobot): void {
    const companion = this.#all.get(id)
    const person = this.world.person(id)
    if (!companion || !person) return
    companion.character = change(companion.character)
    this.#showOnPerson(companion.character)
    if (companion.refusal === 'refused') this.#review(companion, person)
  }

  #review(companion: Companion, person: Person): void {
    companion.refusal = 'reviewing'
    reviewLater(this.world, ({ status }) => {
      companion.refusal = status === 'Pass' ? null : 'refused'
      if (status === 'Pass') person.onlyFor = null
    })
  }

  /**
   * Changes the picture with this id, deletes it when `coverPic` is empty, or adds a picture when the id is unknown.
   */
  setCover(id: number, coverId: number, coverPic: string): void {
    this.#change(id, (character) => {
      const { coverList } = character
      const isKnown = coverList.some((cover) => cover.coverId === coverId)
      const next = isKnown
        ? coverList.flatMap((cover) =>
            cover.coverId !== coverId ? cover : coverPic ? { ...cover, coverPic } : [],
          )
        : coverPic
          ? [...coverList, AiCoverPic.make({ coverPic, coverId: this.#nextCoverId++ })]
          : coverList
      return { ...character, coverList: next }
    })
  }

  delete(id: number): void {
    this.#all.delete(id)
    this.world.people.delete(id)
  }

  wasDeleted(id: number): boolean {
    return id >= FIRST_COMPANION && id < this.#nextId && !this.#all.has(id)
  }

  /** What a companion knows of its talk with a user; null for an unknown companion. */
  mindOf(id: number, userId: number): CompanionMind | null {
    const companion = this.#all.get(id)
    if (!companion) return null
    const key = `${id} ${userId}`
    const mind = this.#minds.get(key) ?? new CompanionMind(companion)
    this.#minds.set(key, mind)
    return mind
  }

  countTalk(id: number): void {
    const companion = this.#all.get(id)
    if (!companion) return
    const { character } = companion
    companion.character = { ...character, chatCount: character.chatCount + 1 }
  }

  /** Copies the character to the person, whom chats and home pages show. */
  #showOnPerson({ robotId, nickName, sex, ...character }: AiHallRobot): void {
    const person = this.world.person(robotId)
    if (!person) return
    Object.assign(person, {
      nickname: nickName,
      sex: sex as Sex,
      birthday: character.birthday,
      headPic: character.headPic,
      photos: character.coverList.map(({ coverPic }) => coverPic),
      profession: character.profession,
      signature: character.intro,
      tags: [...character.tags],
      online: true,
    } satisfies Partial<Person>)
  }
}

export const companionStore = perWorld((world) => new CompanionStore(world))

function withLabels(character: AiHallRobot): AiHallRobot {
  const { marriageStatus, character: traits, speakStyle, hobby } = character
  return {
    ...character,
    tags: [traits, speakStyle, hobby].flatMap(splitTags),
    professionStr: character.profession,
    marriageStatusStr: marriageStatusOptions.get(marriageStatus) ?? '',
  }
}

function seeded(person: Person, now: number): Companion {
  const seed: Partial<SeededCharacter> = seededCharacters[person.nickname] ?? {}
  const { knows = '', ...told } = seed
  const codes = [...educationOptions.keys()]
  // Companions are young, whatever the year is.
  person.birthday = `${new Date(now).getFullYear() - 20 - (person.id % 9)}${person.birthday.slice(4)}`
  const character = AiHallRobot.make({
    ...told,
    robotId: person.id,
    nickName: person.nickname,
    headPic: person.headPic,
    sex: person.sex,
    birthday: person.birthday,
    marriageStatus: 'Single',
    education: codes[person.id % codes.length] ?? '',
    voiceName: voices.find(({ voiceId }) => voiceId === told.voiceId)?.voiceName ?? '',
    coverList: person.photos.map((coverPic, i) => AiCoverPic.make({ coverPic, coverId: 1_000_000 + i })),
  })
  person.profession = character.profession
  person.tags = splitTags(`${character.character},${character.hobby}`)
  return { character: withLabels(character), knows, refusal: null }
}
