import { callApi } from '~/call/callApi'
import type { NetCallHangUpBean } from '~/call/callEvents'
import type { NetCallBean } from '~/call/models/NetCallBean'
import { userOfCall } from '~/call/models/userOfCall'
import { offerCoins } from '~/call/offerCoins'
import { playFinishTone } from '~/call/playTones'
import { insertCallRecord } from '~/call/records/insertCallRecord'
import { type AgoraService, agoraService } from '~/call/rtc/AgoraService'
import { moments } from '~/core/moments'
import { Notifier } from '~/core/Notifier'
import { latest, sleep } from '~/core/signals'
import { perUser } from '~/core/userScope'
import { imManager } from '~/im/connection/IMManager'
import { ApiError } from '~/net/ApiError'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import { type CallProviderState, type CallState, type CallUserType, NO_CALL } from './CallProviderState'
import { callSession } from './CallSessionNotifier'
import { type CallEndReason, callEnds, ownEnds } from './callEnds'
import { type CallNews, hearCallNews } from './hearCallNews'
import { MediaInterruptHub } from './MediaInterruptHub'
import { settleEnd, tellLastWord } from './settleEnd'

const NO_ANSWER_MS = 60_000
/** The caller has given up by then, though the news of it may be lost. */
const RINGING_MS = 65_000
const JOIN_MS = 10_000

const isOn = (state: CallState) => state !== 'idle' && state !== 'ended'

/**
 * The present call with another person. Each call has a signal that aborts when it ends; timers, the hooks of the
 * sound and every step that waits look at it, and what the service tells is heard only for the number of the call.
 * So nothing late touches a call that is over, or the next one.
 */
export class CallProvider extends Notifier<CallProviderState> {
  readonly #calls = latest()
  #call = AbortSignal.abort()
  /** By the clock of `performance`. */
  #acceptedAt = 0
  /** The ten seconds that the other party has to come, or to come back. */
  readonly #absences = latest()
  /** The user has accepted and waits for the service; "heard" when its word has come before its answer. */
  #accept: 'asked' | 'heard' | null = null
  /** The last word of the service about each call whose description may still be on its way. */
  readonly #early = new Map<number, CallNews>()
  readonly #session = callSession()

  constructor(
    private readonly login: AbortSignal,
    private readonly rtc: AgoraService,
  ) {
    super(NO_CALL)
    this.#session.subscribe(({ ownMask }, before) => ownMask !== before.ownMask && this.#showOrHideMe())
    hearCallNews((callId, news) => this.#hear(callId, news), login)
    moments.activitiesEnd.add(() => this.hangUp(), { signal: login })
    platform.lifecycle.subscribe((state) => state === 'detached' && this.#appIsGone(), { signal: login })
    login.addEventListener('abort', () => void this.endCall('sessionEnded'), { once: true })
  }

  /** Aborts when the present call ends. */
  get signal(): AbortSignal {
    return this.#call
  }

  /** A call that the service has created. The page that opens then calls `startOutgoingRtc`. */
  startOutgoingCall(call: NetCallBean, isVideo: boolean): void {
    this.#begin(call, isVideo, 'calling')
    this.#after(NO_ANSWER_MS, () => this.state.phase === 'calling' && this.endCall('localTimeout'))
  }

  setIncomingCallInfo(call: NetCallBean, isVideo: boolean): void {
    this.#begin(call, isVideo, 'called')
    this.#after(RINGING_MS, () => this.state.phase === 'waiting' && this.endCall('remoteCancel'))
  }

  /** Whether something that the service tells is about the call that is going on. */
  isCurrentCall(callId: number): boolean {
    return isOn(this.state.phase) && callId !== 0 && callId === this.state.callInfo?.callId
  }

  /** Opens the caller's microphone and camera, and joins the channel. Without them the call is given up. */
  async startOutgoingRtc(): Promise<void> {
    const call = this.#call
    if (call.aborted) return
    const { isVideo } = this.state
    if ((await this.rtc.openDevices(isVideo, call)) && (await this.#joinChannel(call))) return
    if (call.aborted) return
    showToast('发起通话失败，请重试')
    await this.hangUp()
  }

  /**
   * Microphone and camera are open before the other side hears of it. After a failure the user may try again, unless
   * the call has ended meanwhile.
   */
  async acceptCall(): Promise<boolean> {
    const call = this.#call
    const { phase, callInfo, isVideo } = this.state
    if (phase !== 'waiting' || !callInfo || this.#accept) return false
    log(`CallProvider: 开始接听 callId=${callInfo.callId}`)
    this.#accept = 'asked'
    this.#change({ isLoading: true })
    const isOpen = await this.rtc.openDevices(isVideo, call)
    const answer = call.aborted ? 'failed' : await this.#askToAccept(callInfo.callId, isOpen)
    if (call.aborted) return false
    this.#accept = null
    if (answer === 'accepted') {
      this.#connected()
      if (await this.#joinChannel(call)) return true
      // The other side waits, and the call costs.
      if (!call.aborted) await this.hangUp()
    } else if (answer === 'taken') await this.endCall('answeredElsewhere')
    else {
      log('CallProvider: 接听API失败')
      void this.rtc.leaveChannel()
      this.#nameChannel(callInfo)
      this.#change({ isLoading: false, error: '接听失败' })
    }
    return false
  }

  /** The user leaves the call, however far it has come. */
  async hangUp(): Promise<void> {
    const reason = ownEnds[this.state.phase]
    if (reason) await this.endCall(reason)
  }

  /**
   * Nobody else would tell the service, and a page that is being closed has time for nothing else: the browser turns
   * everything off. A call that only rings here may ring in other windows of the account.
   */
  #appIsGone(): void {
    const { phase, callInfo } = this.state
    const reason = ownEnds[phase]
    if (!callInfo || !reason || (phase === 'waiting' && !this.#accept)) return
    tellLastWord(callInfo.callId, callEnds[reason], this.#seconds())
  }

  /**
   * The only way out of a call. Microphone, camera, ring and timers are off and the state has changed when it
   * returns; the promise waits for the service and the record in the chat.
   */
  async endCall(reason: CallEndReason, told?: NetCallHangUpBean): Promise<void> {
    const { phase, callInfo, userType } = this.state
    if (!isOn(phase)) return
    const end = callEnds[reason]
    const callId = callInfo?.callId ?? 0
    const seconds = this.#seconds()
    log(`[CALL_RECORD] _endCall reason=${reason} callId=${callId}`)
    void this.rtc.leaveChannel()
    this.#accept = null
    this.#change({ phase: 'ended', elapsedSeconds: seconds, endInfo: { message: end.text ?? '' } })
    this.#calls.abort()
    MediaInterruptHub.endCall()
    if (!end.record) return

    void playFinishTone()
    // Every window of the account has rung, and one remembers it.
    const isRemembered = reason !== 'remoteCancel' || phase !== 'waiting' || imManager.isFirstWindow
    const bill = await settleEnd(callId, end, { seconds, told })
    if (callInfo && isRemembered && !this.login.aborted) await insertCallRecord(callInfo, userType, bill)
  }

  #begin(callInfo: NetCallBean, isVideo: boolean, userType: CallUserType): void {
    void this.hangUp()
    const call = this.#calls.next()
    this.#call = call
    const peerUser = userOfCall(callInfo, userType)
    const phase = userType === 'calling' ? 'calling' : 'waiting'
    this.publish({ ...NO_CALL, phase, userType, callInfo, peerUser, isVideo, isLoading: true })
    MediaInterruptHub.beginCall({ callId: callInfo.callId, partnerId: peerUser.userId })
    this.#session.follow(this, call)
    this.#nameChannel(callInfo)
    Object.assign(this.rtc.hooks, {
      onRemoteJoined: (uid: number) => {
        if (call.aborted) return
        this.#absences.abort()
        this.#change({ remoteUid: uid })
        this.#connected()
        this.#showOrHideMe()
      },
      onRemoteLeft: (_uid: number, dropped: boolean) => {
        if (call.aborted) return
        this.#change({ remoteUid: null })
        if (dropped) void this.endCall('agoraOffline')
        else this.#awaitPeer('agoraOffline')
      },
      onConnectionLost: () => call.aborted || void this.endCall('connectionLost'),
    })
    const early = this.#early.get(callInfo.callId)
    this.#early.clear()
    if (early) this.#hear(callInfo.callId, early)
  }

  #nameChannel({ callId, channelId, token, optionalUid, realUser }: NetCallBean): void {
    this.rtc.setCallParams({ callId, channelId, token, optionalUid, localRealUser: realUser })
  }

  async #joinChannel(call: AbortSignal): Promise<boolean> {
    const hasJoined = !call.aborted && (await this.rtc.joinChannel(this.state.isVideo, call)) && !call.aborted
    if (hasJoined) this.#showOrHideMe()
    return hasJoined
  }

  /** "taken": another window of the account was quicker. */
  async #askToAccept(callId: number, canTalk: boolean): Promise<'accepted' | 'taken' | 'failed'> {
    const isHeard = () => this.#accept === 'heard'
    // Before this window has asked.
    if (isHeard()) return 'taken'
    if (!canTalk) return 'failed'
    try {
      await callApi.accept({ callId })
      return 'accepted'
    } catch (error) {
      // Some are called at their own expense.
      void offerCoins(error)
      if (!isHeard()) return 'failed'
      // Only the answer was lost on the way when nobody has refused.
      return error instanceof ApiError ? 'taken' : 'accepted'
    }
  }

  /** The call counts from now on. */
  #connected(): void {
    if (this.state.phase !== 'accepted') {
      this.#acceptedAt = performance.now()
      const ticking = setInterval(() => this.#change({ elapsedSeconds: this.#seconds() }), 1000)
      this.#call.addEventListener('abort', () => clearInterval(ticking), { once: true })
      if (this.state.remoteUid === null) this.#awaitPeer('otherJoinTimeout')
    }
    this.#change({ phase: 'accepted', isLoading: false })
  }

  /** Nobody is left alone in a call, which costs. */
  #awaitPeer(reason: CallEndReason): void {
    this.#after(JOIN_MS, () => this.endCall(reason), AbortSignal.any([this.#call, this.#absences.next()]))
  }

  /** A call whose description is still on its way hears it when it begins here. */
  #hear(callId: number, news: CallNews): void {
    if (!this.isCurrentCall(callId)) {
      this.#early.set(callId, news)
      return
    }
    const isRinging = this.state.phase === 'waiting'
    if (news !== 'accepted') {
      log(`收到 ${news.end} callId=${callId}`)
      // Only another window of the account can have refused for the user.
      const isOwn = isRinging && (news.end === 'remoteRefuse' || news.end === 'remoteBusy')
      void this.endCall(isOwn ? 'answeredElsewhere' : news.end, news.told)
    } else if (!isRinging) this.#connected()
    else if (this.#accept) this.#accept = 'heard'
    else void this.endCall('answeredElsewhere')
  }

  /** By the clock: in the background timers are slow. */
  #seconds(): number {
    return this.state.phase === 'accepted' ? Math.round((performance.now() - this.#acceptedAt) / 1000) : 0
  }

  /** Somebody whose picture the service has covered sends none. */
  #showOrHideMe(): void {
    const { isVideo, callInfo } = this.state
    const { joining, joined } = this.rtc.state
    if (!isVideo || !(joining || joined)) return
    void this.rtc.enableLocalVideo(callInfo?.realUser === true && !this.#session.state.ownMask)
  }

  #after(ms: number, act: () => unknown, signal = this.#call): void {
    sleep(ms, signal).then(act, () => {})
  }

  /** A failure is told until anything else happens. */
  #change(fields: Partial<CallProviderState>): void {
    this.patch({ error: null, ...fields })
  }
}

/** The calls of the logged-in user, one at a time. */
export const callProvider = perUser((login) => new CallProvider(login, agoraService))
