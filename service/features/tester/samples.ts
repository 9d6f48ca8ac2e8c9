import { isJsonMap, type Json, type JsonMap } from '~/core/json'
import type { Person } from '../../people/Person'

export interface Pair {
  readonly from: Person
  readonly to: Person
}

/** Fills the empty fields of a value with samples, by their names, so that an order needs to say only what matters. */
export function withSamples<T>(value: T, { from, to }: Pair): T {
  if (!isJsonMap(value)) return value
  const samples = samplesOf(from, to)
  const sampleFor = (name: string, empty: Json): Json => {
    const sample = Object.hasOwn(samples, name) ? samples[name] : null
    if (empty === '' && !Array.isArray(sample)) return String(sample ?? '')
    if (empty === 0 && Number.isFinite(Number(sample))) return Number(sample)
    return Array.isArray(empty) && empty.length === 0 && Array.isArray(sample) ? sample : empty
  }
  return Object.fromEntries(Object.entries(value).map(([name, given]) => [name, sampleFor(name, given)])) as T
}

function samplesOf(from: Person, to: Person): JsonMap {
  const picture = from.photos[0] ?? from.headPic
  return {
    ...named(from.id, 'userId', 'friendId', 'callUserId', 'targetUserId', 'billUserId', 'createUserID'),
    ...named(String(from.id), 'imUserId', 'senderId'),
    ...named(from.nickname, 'nickname', 'nickName', 'friendNickname'),
    ...named(from.headPic, 'headPic', 'friendHeadPic'),
    ...named(picture, 'pic', 'giftPic', 'awardPic', 'coverUrl', 'remoteUrl', 'url', 'thumbnailUrl'),
    ...named('这是一条测试消息', 'content', 'body', 'tips', 'toast', 'textTpl', 'comment'),
    ...named('测试', 'title', 'subTitle', 'awardName'),
    ...named('好的', 'touchText', 'touchName', 'confirmBtnText'),
    ...named('Video', 'callType'),
    ...named('VideoCall', 'inviteType', 'touchType'),
    toUserId: to.id,
    toNickname: to.nickname,
    toHeadPic: to.headPic,
    userIds: [to.id],
    tips1: '今天过得怎么样？',
    tips2: '给我讲个故事吧',
    tips3: '我有点累',
    giftName: '玫瑰',
    name: '[骰子]',
    result: '5',
    duration: 6,
    startTime: Date.now(),
  }
}

const named = (value: string | number, ...names: string[]): JsonMap =>
  Object.fromEntries(names.map((name) => [name, value]))

export const mapOf = (value: Json | undefined): JsonMap => (isJsonMap(value) ? value : {})
