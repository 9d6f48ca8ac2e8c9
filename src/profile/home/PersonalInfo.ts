import {
  at,
  flag,
  int,
  list,
  local,
  maybe,
  object,
  opposite,
  type RecordOf,
  record,
  text,
} from '~/core/record'
import { brief } from '~/core/upTo'

export const PersonalHomeTown = record('PersonalHomeTown', {
  homeTownCity: text.strict(),
  homeTownId: int.strict(),
  homeTownProvince: text.strict(),
})
export type PersonalHomeTown = RecordOf<typeof PersonalHomeTown>

export const PersonalProfession = record('PersonalProfession', {
  professionId: int.strict(),
  professionTypeText: text.strict(),
  professionName: text.strict(),
  incomeText: text.strict(),
})
export type PersonalProfession = RecordOf<typeof PersonalProfession>

export const PersonalSchoolInfo = record('PersonalSchoolInfo', {
  education: text.strict(),
  educationCode: text.strict(),
  school: text.strict(),
  startYear: text.strict(),
})
export type PersonalSchoolInfo = RecordOf<typeof PersonalSchoolInfo>

/** The voice sign. */
export const PersonalVoice = record('PersonalVoice', {
  /** Length in seconds. */
  length: int.strict(),
  /** The review's result. Only a voice with "pass" or nothing here can be played. */
  voiceStatus: text.strict(),
  voiceUrl: text.strict(),
  likeCount: int.strict(),
  like: flag(),
})
export type PersonalVoice = RecordOf<typeof PersonalVoice>

export const PersonalGuardInfo = record('PersonalGuardInfo', {
  userId: int.strict(),
  nickname: brief(text.strict()),
  headPic: text.strict(),
  action: text.strict(),
  needNum: int.strict(),
  needBeans: int.strict(),
  giftPic: text.strict(),
  hideGuard: flag(),
})
export type PersonalGuardInfo = RecordOf<typeof PersonalGuardInfo>

/** A person's answer to a question about their life, such as drinking. */
export const PersonalBasicStatus = record('PersonalBasicStatus', {
  statusDesc: text.strict(),
  statusCode: text.strict(),
})
export type PersonalBasicStatus = RecordOf<typeof PersonalBasicStatus>

export const PersonalOnline = record('PersonalOnline', {
  onlineStatus: text.strict(),
  onlineStatusText: text.strict(),
})
export type PersonalOnline = RecordOf<typeof PersonalOnline>

export const PersonalProgramInfo = record('PersonalProgramInfo', {
  anchorId: int.strict(),
  programId: int.strict(),
  userId: int.strict(),
  living: flag(),
})
export type PersonalProgramInfo = RecordOf<typeof PersonalProgramInfo>

/** What the service tells of a person for their home page. */
export const PersonalInfo = record('PersonalInfo', {
  userId: int.strict(),
  nickname: brief(text.strict()),
  headPic: text.strict(),
  age: int.strict(),
  sex: text.strict(),
  birthday: text.strict(),
  mySign: brief(text.strict()),
  /** "AIRobot", "Manager" (the service's own people), "Anchor" or "User", in any case. */
  userType: text.strict(),
  currentCity: brief(text.strict()),
  ipLocation: text.strict(),
  /** The distance in words, ready to show. */
  distance: text.strict(),
  /** The name of the user who has made this AI companion. */
  createName: brief(text.strict()),
  videoUrl: text.strict(),
  videoPic: text.strict(),
  videoCover: text.strict(),
  picList: list.strict(text.strict()),
  seeMaxCoverNum: int.strict(-1),
  latestPostPic: list.strict(text.strict()),
  tagList: list.strict(text.strict()),
  postNum: int.strict(),
  userLevel: maybe(int.strict()),
  charmLevel: maybe(int.strict()),
  marriageStatus: text.strict(),
  vip: flag(),
  realName: flag(),
  headRealPeople: flag(),
  /** Whether the logged-in user has greeted this person. The service sends the opposite: whether they still may. */
  greeted: at('chatUp', opposite(flag())),
  /** Whether the logged-in user has blocked this person. */
  black: flag(),
  /** Whether this person has blocked the logged-in user. */
  targetBlack: flag(),
  follow: flag(),
  /** Whether a call with this person costs nothing now. */
  freeTime: flag(),
  hasWechat: flag(),
  homeTown: object.strict(PersonalHomeTown),
  profession: object.strict(PersonalProfession),
  schoolInfo: object.strict(PersonalSchoolInfo),
  voice: object.strict(PersonalVoice),
  guardInfo: object.strict(PersonalGuardInfo),
  carInfo: object.strict(PersonalBasicStatus),
  houseInfo: object.strict(PersonalBasicStatus),
  liveInfo: object.strict(PersonalBasicStatus),
  liveTogetherInfo: object.strict(PersonalBasicStatus),
  appointmentInfo: object.strict(PersonalBasicStatus),
  online: object.strict(PersonalOnline),
  programInfo: object.strict(PersonalProgramInfo),
  /** Whether this is the logged-in user's own page. */
  isSelf: local(flag()),
})
export type PersonalInfo = RecordOf<typeof PersonalInfo>

const isType = ({ userType }: PersonalInfo, type: string) => userType.toLowerCase() === type
export const isCompanionInfo = (info: PersonalInfo): boolean => isType(info, 'airobot')
export const isOfficialInfo = (info: PersonalInfo): boolean => isType(info, 'manager')
export const isAnchorInfo = (info: PersonalInfo): boolean => isType(info, 'anchor')

/** Gives the pictures for the top of the page; the portrait where there are no photos. */
export function photosOf({ picList, headPic }: PersonalInfo): readonly string[] {
  const photos = picList.filter((url) => url.trim() !== '')
  return photos.length === 0 && headPic.trim() ? [headPic] : photos
}

/** Says which user has made an AI companion; empty for people, and for the service's own companions. */
export const makerOf = (info: PersonalInfo): string =>
  isCompanionInfo(info) && info.createName ? `该虚拟人物由用户 @${info.createName} 创建` : ''
