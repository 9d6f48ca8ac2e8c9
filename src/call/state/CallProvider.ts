import { callApi } from '~/call/callApi'
import type { NetCallHangUpBean } from '~/call/callEvents'
import type { NetCallBean } from '~/call/models/NetCallBean'
import { userOfCall } from '~/call/models/userOfCall'
import { offerCoins } from '~/call/offerCoins'
import { playFinishTone } from '~/call/playTones'
import { insertCallRecord } from '~/call/records/insertCallRecord'
import { type AgoraService, agoraService } from '~/call/rtc/AgoraService'
import { usedFreeMinute } from '~/core/appState'
import { moments } from '~/core/moments'
import { Notifier } from '~/core/Notifier'
import { serviceNow } from '~/core/serviceClock'
import { latest, sleep } from '~/core/signals'
import { perUser } from '~/core/userScope'
import { imManager } from '~/im/connection/IMManager'
import { ApiError } from '~/net/ApiError'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { whyFailed } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { type CallProviderState, type CallState, type CallUserType, NO_CALL } from './CallProviderState'
import { callSession } from './CallSessionNotifier'
import { type CallEndReason, callEnds, ownEnds } from './callEnds'
import { type CallNews, hearCallNews } from './hearCallNews'
import { MediaInterruptHub } from './MediaInterruptHub'
import { settleEnd, tellLastWord } from './settleEnd'

const NO_ANSWER_MS = 60_000
/** The longest time that a call rings. The caller has given up by then, though the news of it may be lost. */
const RINGING_MS = 65_000
const JOIN_MS = 10_000
/** How long after a lost answer the news may come that the service has accepted the call. */
const NEWS_MS = 3000
const NOT_ACCEPTED = '接听失败，请重试'

const isOn = (state: CallState) => state !== 'idle' && state !== 'ended'

/**
 * The present call with another person. Each call has a signal that aborts when the call ends. Timers, the hooks of the
 * sound and every step that waits look at it, and events of the service count only with the number of the call. So
 * nothing late touches a call that is over, or the next call.
 */
export class CallProvider extends Notifier<CallProviderState> {
  readonly #calls = latest()
  #call = AbortSignal.abort()
  /** When the present call stops ringing if nobody answers, by the service's clock. */
  #ringsUntil = Infinity
  /** The time of the answer, by the clock of `performance`. */
  #acceptedAt = 0
  /** Waits of ten seconds for the other party to come, or to come back. */
  readonly #absences = latest()
  /**
   * The user's acceptance while the service has not answered it. Aborts when the service's event comes before its
   * answer.
   */
  #accept: AbortController | null = null
  /** The last event of each call whose description may still be on its way. */
  readonly #early = new Map<number, CallNews>()
  readonly #session = callSession()

  constructor(
    private readonly login: AbortSignal,
    private readonly rtc: AgoraService,
  ) {
    super(NO_CALL)
    this.#session.subscribe(({ ownMask }, before) => ownMask !== before.ownMask && this.#showOrHideMe())
    hearCallNews((callId, news) => this.#hear(callId, news), login)
    const hasCoins = () => this.#session.state.balanceWarningForPeer || this.#session.clearBalanceWarning()
    moments.coinsBought.add(hasCoins, { signal: login })
    moments.activitiesEnd.add(() => this.hangUp(), { signal: login })
    moments.loginLost.add(() => this.#leaveRecord(), { signal: login })
    platform.lifecycle.subscribe((state) => state === 'detached' && this.#appIsGone(), { signal: login })
    login.addEventListener('abort', () => void this.endCall('sessionEnded'), { once: true })
  }

  /** Aborts when the present call ends. */
  get signal(): AbortSignal {
    return this.#call
  }

  /** Begins a call that the service has created for the user. */
  startOutgoingCall(call: NetCallBean, isVideo: boolean): void {
    this.#begin(call, isVideo, 'calling')
    void this.#startOutgoingRtc()
  }

  setIncomingCallInfo(call: NetCallBean, isVideo: boolean): void {
    this.#begin(call, isVideo, 'called')
  }

  /** Whether this is the number of the call that is going on. */
  isCurrentCall(callId: number): boolean {
    return isOn(this.state.phase) && callId !== 0 && callId === this.state.callInfo?.callId
  }

  /** Opens the caller's microphone and camera, and joins the channel. If that fails, the call is given up. */
  async #startOutgoingRtc(): Promise<void> {
    const call = this.#call
    if (call.aborted) return
    const { isVideo } = this.state
    if ((await this.rtc.openDevices(isVideo, call)) && (await this.#joinChannel(call))) return
    if (call.aborted) return
    showToast('发起通话失败，请重试')
    await this.hangUp()
  }

  /**
   * Accepts the call; true when it is connected. Microphone and camera are open before the other side hears of it.
   * After a failure the user may try again, unless the call has ended.
   */
  async acceptCall(): Promise<boolean> {
    const call = this.#call
    const { phase, callInfo, isVideo } = this.state
    if (phase !== 'waiting' || !callInfo || this.#accept) return false
    log(`CallProvider: 开始接听 callId=${callInfo.callId}`)
    this.#accept = new AbortController()
    MediaInterruptHub.takeTurn()
    this.#change({ isLoading: true })
    const isOpen = await this.rtc.openDevices(isVideo, call)
    if (call.aborted) return false
    const answer = await this.#askToAccept(callInfo.callId, isOpen)
    if (call.aborted) return false
    this.#accept = null
    if (answer === 'accepted') {
      this.#connected()
      if (await this.#joinChannel(call)) return true
      // The service counts the call as accepted, so it must end there: the other side waits, and the call costs.
      if (!call.aborted) await this.hangUp()
    } else if (answer === 'taken') await this.endCall('answeredElsewhere')
    else {
      log('CallProvider: 接听API失败')
      void this.rtc.leaveChannel()
      this.#nameChannel(callInfo)
      this.#change({ isLoading: false, error: answer.failure })
    }
    return false
  }

  /** Ends the call for the user, in whatever state it is: gives up, refuses or hangs up. */
  async hangUp(): Promise<void> {
    const reason = ownEnds[this.state.phase]
    if (reason) await this.endCall(reason)
  }

  /**
   * Tells the service that the call ends when the app's page is being closed, and leaves its record to the next start,
   * which asks for the bill. There is no time for more, and the browser turns the devices off. A call that only rings
   * here goes on, since it may ring in other windows of the account.
   */
  #appIsGone(): void {
    const { phase, callInfo } = this.state
    const reason = ownEnds[phase]
    if (!callInfo || !reason || (phase === 'waiting' && !this.#accept)) return
    tellLastWord(callInfo.callId, callEnds[reason], this.#seconds())
    this.#leaveRecord()
  }

  /** Writes the record of a talk for which there is no time to ask for the bill. The next connection does that. */
  #leaveRecord(): void {
    const { phase, callInfo, userType } = this.state
    if (phase !== 'accepted' || !callInfo) return
    const type = callEnds.localHangUp.record ?? ''
    void insertCallRecord(callInfo, userType, { type, duration: this.#seconds(), needRefresh: true })
  }

  /**
   * Ends the call; there is no other way out. When this function returns, microphone, camera, ring and timers are off
   * and the state has changed; the promise waits for the service and the record in the chat.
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
    // Every window of the account has rung, but only one writes the record.
    const isRemembered = reason !== 'remoteCancel' || phase !== 'waiting' || imManager.isFirstWindow
    const ringsUntil = this.#ringsUntil
    const bill = await settleEnd(callId, end, { seconds, told })
    if (!callInfo || !isRemembered || this.login.aborted) return
    await insertCallRecord(callInfo, userType, bill, Math.min(serviceNow(), ringsUntil))
  }

  /**
   * Ends the call if nobody answers for so long. While the phone sleeps its timers may stand still, so the clock is asked
   * too when the user is back.
   */
  #ringFor(ms: number, reason: CallEndReason): void {
    const { phase } = this.state
    const end = () => this.state.phase === phase && this.endCall(reason)
    this.#ringsUntil = serviceNow() + ms
    this.#after(ms, end)
    moments.userBack.add(() => serviceNow() >= this.#ringsUntil && end(), { signal: this.#call })
  }

  #begin(callInfo: NetCallBean, isVideo: boolean, userType: CallUserType): void {
    void this.hangUp()
    const call = this.#calls.next()
    this.#call = call
    const peerUser = userOfCall(callInfo, userType)
    const phase = userType === 'calling' ? 'calling' : 'waiting'
    this.publish({ ...NO_CALL, phase, userType, callInfo, peerUser, isVideo, isLoading: true })
    const partnerId = peerUser.userId
    MediaInterruptHub.beginCall({ callId: callInfo.callId, partnerId }, { rings: phase === 'waiting' })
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
    if (phase === 'calling') this.#ringFor(NO_ANSWER_MS, 'localTimeout')
    else this.#ringFor(RINGING_MS, 'remoteCancel')
    // Last, since this news may end the ringing, or the call.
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

  /** Tells the service that the user accepts. "taken" means that another window of the account was quicker. */
  async #askToAccept(
    callId: number,
    canTalk: boolean,
  ): Promise<'accepted' | 'taken' | { readonly failure: string }> {
    const news = this.#accept?.signal
    const isHeard = () => news?.aborted === true
    // Another window has accepted before this one has asked.
    if (isHeard()) return 'taken'
    if (!canTalk) return { failure: NOT_ACCEPTED }
    try {
      await callApi.accept({ callId })
      return 'accepted'
    } catch (error) {
      // Some users pay for calls that they receive, and may have too few coins.
      void offerCoins(error)
      if (!(error instanceof ApiError)) await sleep(NEWS_MS, news).catch(() => {})
      if (!isHeard()) return { failure: whyFailed(error, NOT_ACCEPTED) }
      // The service has accepted somebody. Unless it has refused this window, only the answer was lost on the way.
      return error instanceof ApiError ? 'taken' : 'accepted'
    }
  }

  /** Starts the time of the call, once the two are connected. */
  #connected(): void {
    const { phase, callInfo, peerUser } = this.state
    if (phase !== 'accepted') {
      if (callInfo?.freeTimeLength && peerUser) usedFreeMinute.set({ of: peerUser.userId })
      this.#acceptedAt = performance.now()
      this.#ringsUntil = Infinity
      const ticking = setInterval(() => this.#change({ elapsedSeconds: this.#seconds() }), 1000)
      this.#call.addEventListener('abort', () => clearInterval(ticking), { once: true })
      if (this.state.remoteUid === null) this.#awaitPeer('otherJoinTimeout')
    }
    this.#change({ phase: 'accepted', isLoading: false })
  }

  /** Ends the call when the other party doesn't come in time: nobody should pay while they are alone. */
  #awaitPeer(reason: CallEndReason): void {
    this.#after(JOIN_MS, () => this.endCall(reason), AbortSignal.any([this.#call, this.#absences.next()]))
  }

  /**
   * Takes an event of the service. If the call's description is still on its way, the event waits until the call begins
   * here.
   */
  #hear(callId: number, news: CallNews): void {
    if (!this.isCurrentCall(callId)) {
      this.#early.set(callId, news)
      return
    }
    const isRinging = this.state.phase === 'waiting'
    if (news !== 'accepted') {
      log(`收到 ${news.end} callId=${callId}`)
      // While it rings here, only another window of the account can have refused for the user.
      const isOwn = isRinging && (news.end === 'remoteRefuse' || news.end === 'remoteBusy')
      void this.endCall(isOwn ? 'answeredElsewhere' : news.end, news.told)
    } else if (!isRinging) this.#connected()
    else if (this.#accept) this.#accept.abort()
    else void this.endCall('answeredElsewhere')
  }

  /** The length of the call in seconds. A clock tells it, since timers are slow in the background. */
  #seconds(): number {
    return this.state.phase === 'accepted' ? Math.round((performance.now() - this.#acceptedAt) / 1000) : 0
  }

  /** Sends the user's own picture, or stops that when the service has covered it. */
  #showOrHideMe(): void {
    const { isVideo, callInfo } = this.state
    const { joining, joined } = this.rtc.state
    if (!isVideo || !(joining || joined)) return
    void this.rtc.enableLocalVideo(callInfo?.realUser === true && !this.#session.state.ownMask)
  }

  #after(ms: number, act: () => unknown, signal = this.#call): void {
    sleep(ms, signal).then(act, () => {})
  }

  /** Changes the state and clears the last error. */
  #change(fields: Partial<CallProviderState>): void {
    this.patch({ error: null, ...fields })
  }
}

/** The present call of the logged-in user. */
export const callProvider = perUser((login) => new CallProvider(login, agoraService))
