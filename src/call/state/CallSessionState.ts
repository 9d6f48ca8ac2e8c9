import type { NetCallBalanceRemindBean } from '~/call/callEvents'
import type { NetCallBean, VideoMaskInfo } from '~/call/models/NetCallBean'
import { otherParty } from '~/call/models/userOfCall'
import type { ProcessedTpl } from '~/im/models/TplBean'
import type { CallProviderState } from './CallProviderState'
import { buildSafetyNotice } from './safetyNotice'

/** A short text over the picture. */
export interface CallPageMessage {
  /** The service's own text with its styles; null for the safety notice. */
  readonly template: ProcessedTpl | null
  readonly text: string
  readonly isNotice: boolean
}

/** The things that are shown over a running call, beside the call itself. */
export interface CallSessionState {
  /** The cover over the user's own picture, which is then not sent; null when there is none. */
  readonly ownMask: VideoMaskInfo | null
  readonly peerMask: VideoMaskInfo | null
  readonly balanceWarningShown: boolean
  /** The seconds until the call is cut. */
  readonly balanceWarningSeconds: number
  readonly balanceWarningTips: string
  /** Whether the other side runs out of coins, not the user. */
  readonly balanceWarningForPeer: boolean
  readonly freeTimeShown: boolean
  readonly freeSecondsLeft: number
  /** Whether the free time is over, because a minute has been paid for. */
  readonly freeTimeOver: boolean
  /** The price after the free time, in words. */
  readonly priceText: string
  readonly tipsShown: boolean
  readonly tipsTitle: string
  readonly tipsContent: string
  /** The messages, the oldest first. */
  readonly messages: readonly CallPageMessage[]
}

const MESSAGES = 20

export const newSession = (): CallSessionState => ({
  ownMask: null,
  peerMask: null,
  balanceWarningShown: false,
  balanceWarningSeconds: 0,
  balanceWarningTips: '',
  balanceWarningForPeer: false,
  freeTimeShown: false,
  freeSecondsLeft: 0,
  freeTimeOver: false,
  priceText: '',
  tipsShown: false,
  tipsTitle: '',
  tipsContent: '',
  messages: [{ template: null, text: buildSafetyNotice(), isNotice: true }],
})

const shown = (mask: VideoMaskInfo | null | undefined) => (mask?.show.toUpperCase() === 'T' ? mask : null)

/** The covers over the pictures with which a call begins. */
export function masksOfCall({ callInfo, peerUser, userType }: CallProviderState) {
  const peer = callInfo && otherParty(callInfo, userType)
  const ofCall = shown(callInfo?.maskInfo)
  const isPeers = ofCall?.maskUserId === (peerUser?.userId ?? 0)
  return { ownMask: isPeers ? null : ofCall, peerMask: shown(peer?.maskInfo) ?? (isPeers ? ofCall : null) }
}

/** Covers or uncovers a picture as the service says: the other party's, or else the user's. */
export const withMask = (mask: VideoMaskInfo, peerId: number): Partial<CallSessionState> =>
  mask.maskUserId === peerId ? { peerMask: shown(mask) } : { ownMask: shown(mask) }

/** The session after the call's present second. `passed` is the number of seconds since the last time. */
export function atSecond(
  session: CallSessionState,
  { phase, callInfo, elapsedSeconds }: CallProviderState,
  passed: number,
): Partial<CallSessionState> {
  const call = phase === 'accepted' ? callInfo : null
  return {
    ...freeTime(session, call, elapsedSeconds),
    ...tips(session, call, elapsedSeconds),
    ...(session.balanceWarningShown && warning(session.balanceWarningSeconds - passed)),
  }
}

function freeTime(session: CallSessionState, call: NetCallBean | null, seconds: number) {
  const left = (call?.freeTimeLength ?? 0) - seconds
  if (!call || session.freeTimeOver || left < 1) return { freeTimeShown: false, freeSecondsLeft: 0 }
  return { freeTimeShown: true, freeSecondsLeft: left, priceText: priceText(call) }
}

/** The fields that change when a minute was paid for, since the free time is then over. */
export const FREE_TIME_OVER = { freeTimeOver: true, freeTimeShown: false, freeSecondsLeft: 0 }

const priceText = ({ freeText, beans, discountName }: NetCallBean) =>
  freeText || `${beans}金币/分钟${discountName && `（使用${discountName}）`}`

function tips({ tipsShown }: CallSessionState, call: NetCallBean | null, seconds: number) {
  if (!call) return tipsShown ? { tipsShown: false, tipsTitle: '', tipsContent: '' } : null
  const { tipsTitle, tipsContent, tipsLeftTime } = call
  if (!tipsTitle && !tipsContent) return null
  if (tipsLeftTime > 0 && seconds >= tipsLeftTime) return { tipsShown: false }
  return { tipsShown: true, tipsTitle, tipsContent }
}

const warning = (seconds: number) => ({
  balanceWarningShown: seconds > 0,
  balanceWarningSeconds: Math.max(seconds, 0),
})

/**
 * The fields that a reminder of the service changes. With `forPeer` the other party runs out of coins, not the user.
 */
export function withReminder(
  { duration, enough, tips, freeUser }: NetCallBalanceRemindBean,
  forPeer: boolean,
): Partial<CallSessionState> {
  const isShort = !enough && duration > 0
  return {
    ...warning(isShort ? duration : 0),
    balanceWarningTips: isShort ? tips : '',
    balanceWarningForPeer: forPeer || freeUser,
  }
}

/** Adds a message. The safety notice stays above the newest messages; a message without text is left out. */
export function withMessage(
  messages: readonly CallPageMessage[],
  template: ProcessedTpl,
): readonly CallPageMessage[] {
  const text = template.realTxt.trim() || template.textTpl.trim()
  if (!text) return messages
  const [notice, ...others] = messages
  const newest = [...others, { template, text, isNotice: false }].slice(1 - MESSAGES)
  return notice ? [notice, ...newest] : newest
}
