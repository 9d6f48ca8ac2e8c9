import { isMaleGender } from '~/core/gender'
import { Notifier, Value } from '~/core/Notifier'
import { educationOptions, marriageStatusOptions } from '~/core/optionLabels'
import { showToast } from '~/ui/feedback/toast'
import type { AiCharacterRequest } from '../aiRobotApi'
import {
  type AiCoverPic,
  type AiHallRobot,
  type AiTagsData,
  type AiVoiceOption,
  splitTags,
} from '../models/AiHallRobot'

/** The number of the last step in making a companion; the first is 0. */
export const LAST_STEP = 2
export const MAX_TAGS = 3
export const TAGS_FULL = `当前选择已达${MAX_TAGS}个，无法新增标签`

const tagCategories = ['character', 'hobby', 'speakStyle'] as const
export type TagCategory = (typeof tagCategories)[number]

/** How many characters each text may have. */
export const limits = {
  nickname: 10,
  profession: 20,
  robotAreYou: 20,
  robotFamily: 20,
  robotDream: 20,
  story: 50,
  prologue: 50,
} as const
type TextField = keyof typeof limits

type Tags = Readonly<Record<TagCategory, readonly string[]>>

export interface AiCharacterFormState extends Readonly<Record<TextField, string>> {
  /**
   * The id of this making, from the first try on. The service makes one companion for it, however often it is asked: an
   * answer may be lost.
   */
  readonly attemptId: string
  readonly step: number
  readonly headPic: string
  readonly sex: string
  /** "2001-03-07" */
  readonly birthday: string
  readonly voiceId: string
  readonly voiceName: string
  /** The code of the education; `educationLabel` is what the user reads. The marital status has the same two. */
  readonly education: string
  readonly educationLabel: string
  readonly marriageStatus: string
  readonly marriageLabel: string
  /** `robotRole` and `youAreRobot` are never shown: they go back to the service as they came. */
  readonly robotRole: string
  readonly youAreRobot: string
  readonly covers: readonly AiCoverPic[]
  readonly tagOptions: Tags
  /** The chosen tags, in the order in which the user has chosen them. */
  readonly tags: Tags
}

/** What the service offers to choose from, and the character that the user changes; null for a new character. */
export interface AiCharacterChoices {
  readonly tags: AiTagsData
  readonly voices: readonly AiVoiceOption[]
  readonly robot: AiHallRobot | null
}

/** Takes the commas out of a tag: the service joins tags by commas, and would make two tags of it. */
export const withoutCommas = (tag: string): string => tag.replaceAll(',', '').trim()

const noTags: Tags = { character: [], hobby: [], speakStyle: [] }

/** Everything that a user can say about their companion. */
export class AiCharacterForm extends Notifier<AiCharacterFormState> {
  /** The companion's id; 0 for a new companion. */
  readonly robotId: number
  /** How many pictures are on their way. The form waits for them: its page closes once it is sent, and they with it. */
  readonly uploads = new Value(0)

  constructor({ tags, robot }: Omit<AiCharacterChoices, 'voices'>) {
    super({
      attemptId: '',
      step: 0,
      headPic: '',
      sex: '',
      birthday: '',
      voiceId: '',
      voiceName: '',
      education: '',
      educationLabel: '',
      marriageStatus: '',
      marriageLabel: '',
      nickname: '',
      profession: '',
      robotRole: '',
      youAreRobot: '',
      robotAreYou: '',
      robotFamily: '',
      robotDream: '',
      story: '',
      prologue: '',
      covers: [],
      tagOptions: { character: tags.characterTags, hobby: tags.hobbyTags, speakStyle: tags.speakStyleTags },
      tags: noTags,
    })
    this.robotId = robot?.robotId ?? 0
    if (robot) this.#fillFromRobot(robot)
  }

  set(fields: Partial<AiCharacterFormState>): void {
    this.patch(fields)
  }

  async whileUploading(upload: () => Promise<void>): Promise<void> {
    this.uploads.set(this.uploads.state + 1)
    await upload().finally(() => this.uploads.set(this.uploads.state - 1))
  }

  get isMaleCharacter(): boolean {
    return isMaleGender(this.state.sex)
  }

  #fillFromRobot(robot: AiHallRobot): void {
    const { education, marriageStatus } = robot
    const tags = {
      character: splitTags(robot.character),
      hobby: splitTags(robot.hobby),
      speakStyle: splitTags(robot.speakStyle),
    }
    const { tagOptions } = this.state
    const withChosen = (category: TagCategory) => [...new Set([...tagOptions[category], ...tags[category]])]
    this.patch({
      headPic: robot.headPic,
      covers: robot.coverList,
      sex: robot.sex,
      birthday: robot.birthday,
      voiceId: robot.voiceId,
      voiceName: robot.voiceName,
      education,
      educationLabel: educationOptions.get(education) ?? '',
      marriageStatus,
      marriageLabel: marriageStatus
        ? (marriageStatusOptions.get(marriageStatus.trim()) ?? '')
        : robot.marriageStatusStr,
      nickname: robot.nickName,
      profession: robot.profession,
      robotRole: robot.robotRole,
      youAreRobot: robot.youAreRobot,
      robotAreYou: robot.robotAreYou,
      robotFamily: robot.robotFamily,
      robotDream: robot.robotDream,
      story: robot.intro,
      prologue: robot.prologue,
      tags,
      tagOptions: {
        character: withChosen('character'),
        hobby: withChosen('hobby'),
        speakStyle: withChosen('speakStyle'),
      },
    })
  }

  /**
   * Whether everything is filled in that the steps up to this one ask for. Tells the user of the first thing that is
   * missing.
   */
  validate(step: number): boolean {
    const { state } = this
    const missing = required.find((one) => one.step <= step && one.value(state).trim() === '')
    if (missing) showToast(missing.text)
    return !missing
  }

  toggleTag(category: TagCategory, tag: string): void {
    const chosen = this.state.tags[category]
    if (chosen.includes(tag))
      this.#setTags(
        category,
        chosen.filter((one) => one !== tag),
      )
    else if (this.hasRoomFor(category)) this.#setTags(category, [...chosen, tag])
  }

  /** Whether another tag of this kind may be chosen. Tells the user when there is no room. */
  hasRoomFor(category: TagCategory): boolean {
    const hasRoom = this.state.tags[category].length < MAX_TAGS
    if (!hasRoom) showToast(TAGS_FULL)
    return hasRoom
  }

  /** Adds a tag in the user's own words, and chooses it. */
  addCustomTag(category: TagCategory, text: string): void {
    const tag = withoutCommas(text)
    const { tags, tagOptions } = this.state
    const options = [...new Set([...tagOptions[category], tag])]
    this.patch({ tagOptions: { ...tagOptions, [category]: options } })
    this.#setTags(category, [...new Set([...tags[category], tag])])
  }

  #setTags(category: TagCategory, tags: readonly string[]): void {
    this.patch({ tags: { ...this.state.tags, [category]: tags } })
  }

  toRequestMap(): AiCharacterRequest {
    const { state, robotId } = this
    return {
      ...(robotId > 0 ? { robotId } : { attemptId: state.attemptId }),
      headPic: state.headPic,
      nickName: state.nickname.trim(),
      sex: state.sex,
      birthday: state.birthday,
      voiceId: state.voiceId,
      voiceName: state.voiceName,
      profession: state.profession.trim(),
      education: state.education,
      marriageStatus: state.marriageStatus,
      character: state.tags.character.join(','),
      hobby: state.tags.hobby.join(','),
      speakStyle: state.tags.speakStyle.join(','),
      robotRole: state.robotRole.trim(),
      youAreRobot: state.youAreRobot.trim(),
      robotAreYou: state.robotAreYou.trim(),
      robotFamily: state.robotFamily.trim(),
      robotDream: state.robotDream.trim(),
      intro: state.story.trim(),
      prologue: state.prologue.trim(),
    }
  }
}

interface Required {
  /** The step in which the user fills this in. */
  readonly step: number
  readonly text: string
  readonly value: (form: AiCharacterFormState) => string
}

/** What has to be filled in, in the order in which the user is told that it is missing. */
const required: readonly Required[] = [
  { step: 0, text: '请上传头像', value: (form) => form.headPic },
  { step: 0, text: '请填写昵称', value: (form) => form.nickname },
  { step: 0, text: '请选择性别', value: (form) => form.sex },
  { step: 0, text: '请选择生日', value: (form) => form.birthday },
  { step: 0, text: '请选择音色', value: (form) => form.voiceId },
  { step: 0, text: '请填写职业', value: (form) => form.profession },
  { step: 0, text: '请选择学历', value: (form) => form.education },
  { step: 1, text: '请选择性格标签', value: ({ tags }) => tags.character.join('') },
  { step: 1, text: '请选择语言风格标签', value: ({ tags }) => tags.speakStyle.join('') },
  { step: 2, text: '请输入ta是你的', value: (form) => form.robotAreYou },
  { step: 2, text: '请填写人物故事', value: (form) => form.story },
  { step: 2, text: '请填写开场白', value: (form) => form.prologue },
]
