import { parseString } from '~/core/json'
import { flag, int, jsonBool, type Kind, list, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'

const texts = list(text())
/** A list of tags; empty tags are left out. */
const tagList: Kind<readonly string[]> = {
  ...texts,
  read: (value) => texts.read(value).filter((tag) => tag !== ''),
}

/** Reads tags from a text in which commas join them. */
export const splitTags = (joined: string): string[] =>
  joined
    .split(',')
    .map((tag) => tag.trim())
    .filter((tag) => tag !== '')

export const AiCoverPic = record('AiCoverPic', { coverPic: text(), coverId: int() })
export type AiCoverPic = RecordOf<typeof AiCoverPic>

/** An AI companion, with all that its maker has told about it. */
export const AiHallRobot = record('AiHallRobot', {
  robotId: int(),
  nickName: brief(text()),
  headPic: text(),
  sex: text(),
  birthday: text(),
  zodiac: text(),
  tags: tagList,
  createId: int(),
  createName: brief(text()),
  createTime: text(),
  intro: text(),
  prologue: text(),
  professionId: int(),
  professionStr: text(),
  profession: text(),
  /** A code of `marriageStatusOptions`; `education` has one of `educationOptions`. */
  marriageStatus: text(),
  marriageStatusStr: text(),
  education: text(),
  voiceId: text(),
  voiceName: text(),
  /** Tags joined by commas; so are `hobby` and `speakStyle`. */
  character: text(),
  hobby: text(),
  speakStyle: text(),
  robotRole: text(),
  youAreRobot: text(),
  robotAreYou: text(),
  robotFamily: text(),
  robotDream: text(),
  robotStory: text(),
  chatCount: int(),
  coverList: list(AiCoverPic),
})
export type AiHallRobot = RecordOf<typeof AiHallRobot>

/** A page of the square. */
export const AiHallListData = record('AiHallListData', {
  list: list(AiHallRobot),
  hasMore: flag(),
  /** The offset of the next page. */
  offset: int(),
  isLoadingMore: jsonBool.strict(),
})
export type AiHallListData = RecordOf<typeof AiHallListData>

export const AiMyRobot = record('AiMyRobot', {
  /** How often users have talked with the companion. */
  chatCount: int(),
  headPic: text(),
  nickName: brief(text()),
  robotId: int(),
  /** "Public" when everybody can meet the companion; with any other text only its maker can. */
  robotStatus: text(),
  robotStatusStr: text(),
  sex: text(),
})
export type AiMyRobot = RecordOf<typeof AiMyRobot>

export const AiMyListData = record('AiMyListData', {
  maxRobotCnt: int(),
  /** The rules for making companions, in words. */
  ruleInfo: text(),
  robotList: list(AiMyRobot),
})
export type AiMyListData = RecordOf<typeof AiMyListData>

export const AiVoiceOption = record('AiVoiceOption', {
  headPic: text(),
  voiceId: text(),
  voiceName: text(),
  /** The address of a sample of the voice. */
  demoFileUrl: text(),
  isUserVoice: jsonBool(),
})
export type AiVoiceOption = RecordOf<typeof AiVoiceOption>

/**
 * A list of voices, each marked with whether users have made it: the service says so only by the list in which a voice
 * stands.
 */
const voices = (isUserVoice: boolean): Kind<readonly AiVoiceOption[]> => {
  const all = list(AiVoiceOption)
  return { ...all, read: (value) => all.read(value).map((voice) => ({ ...voice, isUserVoice })) }
}
export const AiVoiceListData = record('AiVoiceListData', {
  systemVoiceList: voices(false),
  userVoiceList: voices(true),
})
export type AiVoiceListData = RecordOf<typeof AiVoiceListData>

const joinedTags: Kind<readonly string[]> = {
  ...texts,
  read: (value) => splitTags(parseString(value)),
  write: (tags) => tags.join(','),
}
/** The tags that the form offers to choose from. */
export const AiTagsData = record('AiTagsData', {
  characterTags: joinedTags,
  hobbyTags: joinedTags,
  speakStyleTags: joinedTags,
})
export type AiTagsData = RecordOf<typeof AiTagsData>
