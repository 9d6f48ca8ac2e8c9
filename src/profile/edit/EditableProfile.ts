import { isJsonMap, parseBool } from '~/core/json'
import {
  flag,
  int,
  intOrNull,
  type Kind,
  list,
  maybe,
  object,
  type RecordOf,
  type RecordType,
  record,
  text,
} from '~/core/record'

/** Reads a broken block as its defaults, so that it spoils no other block. */
const orDefaults = <T>(type: RecordType<T>): RecordType<T> => ({
  ...type,
  read: (value: unknown) => (isJsonMap(value) ? type.read(value) : type.missing),
})

/** Reads a yes or no; of the numbers only 1 means yes. */
const mark = (): Kind<boolean> => ({
  ...flag(),
  read: (value) => (typeof value === 'number' ? value === 1 : parseBool(value)),
})

export const EditHomeTown = record('EditHomeTown', {
  homeTownCity: text(),
  homeTownId: int(),
  homeTownProvince: text(),
})

export const EditSchoolInfo = record('EditSchoolInfo', {
  /** The education in words, as it is shown. */
  education: text(),
  educationCode: text(),
})

export const EditProfession = record('EditProfession', {
  professionId: int(),
  professionName: text(),
  incomeText: text(),
})

export const ProfileStatusOption = record('ProfileStatusOption', { statusCode: text(), statusDesc: text() })
export type ProfileStatusOption = RecordOf<typeof ProfileStatusOption>

/** A question about the user's life, such as drinking: the present answer, and all that can be chosen. */
export const ProfileStatusInfo = record('ProfileStatusInfo', {
  statusDesc: text(),
  statusCode: text(),
  statusList: list(orDefaults(ProfileStatusOption)),
})
export type ProfileStatusInfo = RecordOf<typeof ProfileStatusInfo>

export const ProfileVoiceSign = record('ProfileVoiceSign', {
  /** Length in seconds. */
  length: int(),
  /** The review's result: "Wait" while it lasts, "Pass"; any other word is a refusal. */
  voiceStatus: text('Wait'),
  voiceUrl: text(),
  /** Why the review has refused the voice sign. */
  remark: text(),
})
export type ProfileVoiceSign = RecordOf<typeof ProfileVoiceSign>

export const ProfileTagInfo = record('ProfileTagInfo', {
  /** How many tags the user may have. */
  totalCount: int(),
  tagList: list(text()),
})

/** The service's reward for filling in a part of the profile. */
export const ProfileAward = record('ProfileAward', { awardName: text(), awardPic: text() })
export type ProfileAward = RecordOf<typeof ProfileAward>

export const ProfileAwardInfo = record('ProfileAwardInfo', {
  realPeopleAward: object(ProfileAward),
  realNameAward: object(ProfileAward),
  headAward: object(ProfileAward),
  coverAward: object(ProfileAward),
  voiceSignAward: object(ProfileAward),
  basicAward: object(ProfileAward),
})
export type ProfileAwardInfo = RecordOf<typeof ProfileAwardInfo>

/** A place of the album; without a `logId` the place is empty. */
export const ProfilePhotoItem = record('ProfilePhotoItem', {
  coverPic: text(),
  realPic: maybe(text()),
  selected: mark(),
  headerPic: maybe(text()),
  showNoMoveAttention: maybe(text()),
  logId: intOrNull(),
  blur: mark(),
  videoUrl: text(),
  coverId: int(),
})
export type ProfilePhotoItem = RecordOf<typeof ProfilePhotoItem>

const ALBUM_PLACES = 8

/** Reads the album; adds empty places until all eight are there. */
const album: Kind<readonly ProfilePhotoItem[]> = {
  ...list(orDefaults(ProfilePhotoItem)),
  missing: Array.from({ length: ALBUM_PLACES }, () => ProfilePhotoItem.missing),
  read(value) {
    const photos = list(orDefaults(ProfilePhotoItem)).read(value)
    return [...photos, ...album.missing.slice(photos.length)]
  },
}

const status = () => orDefaults(ProfileStatusInfo)

/** The user's own profile as the editor shows it. */
export const EditableProfile = orDefaults(
  record('EditableProfile', {
    birthday: text(),
    homeTown: orDefaults(EditHomeTown),
    headPic: text(),
    mySign: text(),
    /** Whether the portrait has been checked against the user's face. */
    headRealPeople: mark(),
    realName: mark(),
    nickname: text(),
    picList: album,
    voice: object(ProfileVoiceSign),
    marriageStatus: text(),
    schoolInfo: orDefaults(EditSchoolInfo),
    profession: orDefaults(EditProfession),
    liveInfo: status(),
    houseInfo: status(),
    carInfo: status(),
    liveTogetherInfo: status(),
    appointmentInfo: status(),
    tagInfo: orDefaults(ProfileTagInfo),
    /** The review's result for the film on the home page: "Wait", "Pass". */
    videoStatus: text(),
    /** Shown in place of an empty `mySign`. */
    defaultSign: text(),
    currSexType: text(),
    awardInfo: object(ProfileAwardInfo),
  }),
)
export type EditableProfile = RecordOf<typeof EditableProfile>
