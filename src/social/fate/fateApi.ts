import { isJsonMap } from '~/core/json'
import { flag, int, type Kind, list, object, type RecordOf, record, text } from '~/core/record'
import { ChatUser } from '~/im/models/ChatUser'
import { TplBean } from '~/im/models/TplBean'
import { post } from '~/net/endpoint'

// The matchmaker, and the game that calculates how well two people fit.

export const MatchmakerInfo = record('MatchmakerInfo', {
  matchmakerUserId: int(),
  matchmakerHeadPic: text(),
  /** Whether the user is a member. Only members may ask the matchmaker. */
  vip: flag(),
})
export type MatchmakerInfo = RecordOf<typeof MatchmakerInfo>

export const MarriageHomeInfo = record('MarriageHomeInfo', {
  /** Whether the user has said whom they are looking for. */
  completeChoose: flag(),
  /** `joinNum` and `probability` are texts, ready to show. */
  joinNum: text(),
  probability: text(),
})
export type MarriageHomeInfo = RecordOf<typeof MarriageHomeInfo>

const MarriageChooseOption = record('MarriageChooseOption', { detailCode: text(), detailDesc: text() })

/** A condition, such as the age, and the wishes to choose from. */
export const MarriageChooseGroup = record('MarriageChooseGroup', {
  desc: text(),
  /** The name under which the answer is sent. */
  parameter: text(),
  /** The code that the user has chosen before. */
  defaultCode: text(),
  detailList: list.strict(MarriageChooseOption),
})
export type MarriageChooseGroup = RecordOf<typeof MarriageChooseGroup>

export const MarriageChooseInfo = record('MarriageChooseInfo', { types: list.strict(MarriageChooseGroup) })

const MarriageResultTag = record('MarriageResultTag', { resultDesc: text() })

const userOrNobody: Kind<ChatUser> = {
  ...ChatUser,
  read: (value) => (isJsonMap(value) ? ChatUser.read(value) : ChatUser.missing),
}

export const MarriageCalculateResult = record('MarriageCalculateResult', {
  /** What the two have in common. */
  commonList: list(MarriageResultTag),
  user: userOrNobody,
  loveText: text(),
  marriageIndex: text(),
  /** Null when nobody fits. */
  friendUser: object(ChatUser),
  /** Words that describe the other person. */
  taEvaluateList: list(MarriageResultTag),
})
export type MarriageCalculateResult = RecordOf<typeof MarriageCalculateResult>

export const FateHistoryItem = record('FateHistoryItem', {
  createTime: text(),
  headPic: text(),
  marriageIndex: text(),
  userId: int(),
})
export type FateHistoryItem = RecordOf<typeof FateHistoryItem>

export const FateHistoryPage = record('FateHistoryPage', {
  list: list.strict(FateHistoryItem),
  hasMore: flag(),
})

/** The service's answer to a picture that the user has sent to a person. */
const SentPicture = record('SentPicture', {
  presentCash: text(),
  receivedCash: text(),
  expiredText: text(),
  msgId: text(),
  tipsInfo: object(TplBean),
})

/** "Init" for first answers, which must be complete; "Update" for the change of some. */
export type ChooseType = 'Init' | 'Update'

export const fateApi = {
  fetchMatchmakerInfo: post('social/friend/home/matchmaker', MatchmakerInfo),
  fetchMarriageHome: post('social/friend/marriage/home', MarriageHomeInfo),
  fetchMarriageChoose: post('social/friend/marriage/choose', MarriageChooseInfo).takes<{
    chooseType: ChooseType
  }>(),
  submitMarriagePortray: post('social/friend/marriage/portray').takes<Record<string, string>>(),
  calculateMarriage: post('social/friend/marriage/calculate', MarriageCalculateResult),
  fetchFateHistoryPage: post('social/friend/marriage/log', FateHistoryPage).takes<{
    offset: number
  }>(),
  sendResultPicture: post('social/friend/chat/sendPic', SentPicture, { quiet: true }).takes<{
    friendId: number
    content: string
    sourceType: 'MarriageResult'
  }>(),
}
