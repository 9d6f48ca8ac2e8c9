import { openAiAudioCall } from '~/ai/public'
import { callEvents, type NetCallBalanceRemindBean } from '~/call/callEvents'
import { isFreeToCall } from '~/call/placing/isFreeToCall'
import { tellWhilePlacing } from '~/call/placing/tellWhilePlacing'
import { insertRecord } from '~/call/records/insertCallRecord'
import { MediaInterruptHub } from '~/call/state/MediaInterruptHub'
import { guarded } from '~/core/guarded'
import { imStatus } from '~/core/imStatus'
import { isInAnyCall } from '~/core/isInAnyCall'
import { moments } from '~/core/moments'
import { Notifier } from '~/core/Notifier'
import { serviceNow } from '~/core/serviceClock'
import { latest, sleep } from '~/core/signals'
import { perUser } from '~/core/userScope'
import { ChatUser } from '~/im/models/ChatUser'
import { myUserId } from '~/im/userIds'
import { ApiError } from '~/net/ApiError'
import { normalizeCdnUrl } from '~/net/cdn'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import { layers } from '~/ui/layers'
import { isBuyingOver } from '~/wallet/public'
import { type AICallInfo, aiCallApi } from './aiCallApi'
import { billedCall } from './billedCall'
import { Conversation } from './Conversation'
import { handleCallStartError } from './handleCallStartError'
import { isReadyToTalk } from './isReadyToTalk'
import { hangUp, recordCallEnd } from './recordCallEnd'
import { isRequestingCall, requestCall } from './requestCall'
import type { AiChatState } from './turns'

type AiCallPhase = 'none' | 'calling' | 'accepted' | 'closed'

interface AiCallState {
  readonly chatState: AiChatState
  /** Whether an answer has come that the phone plays only after the user touches the screen. */
  readonly waitsForTouch: boolean
  readonly phase: AiCallPhase
  readonly callId: number
  readonly callType: 'Voice'
  /** The companion; null before a call has begun. */
  readonly peer: ChatUser | null
  readonly elapsedSeconds: number
  /**
   * What the service has said last about the user's coins in this call. Its `duration`, the seconds that they last, is
   * counted down.
   */
  readonly balanceReminder: NetCallBalanceRemindBean | null
}

const NO_CALL: AiCallState = {
  chatState: 'idle',
  waitsForTouch: false,
  phase: 'none',
  callId: 0,
  callType: 'Voice',
  peer: null,
  elapsedSeconds: 0,
  balanceReminder: null,
}

/** Whether the user's coins last only for the rest of the reminder's time. */
export const isShort = (reminder: NetCallBalanceRemindBean | null): reminder is NetCallBalanceRemindBean =>
  reminder !== null && !reminder.enough && reminder.duration > 0

/** Whether a reminder is about this call. Some services name none: the user is in one call at a time. */
const isAbout = (reminder: NetCallBalanceRemindBean | null, callId: number): boolean =>
  reminder !== null && [0, callId].includes(reminder.callId)

const COMPANION_GONE = 2501
/** How long after a call's end the next call may begin. */
const CLOSED_MS = 500
/** How long the service may take to begin a call. One that is ended by then costs no second minute. */
const ON_ITS_WAY_MS = 45_000
/** How long the line to the service may be lost, as in a call with a person. */
const AWAY_MS = 10_000
/**
 * How long nobody may say anything. Then the user has fallen asleep: the microphone would listen all night, also after the
 * service has ended the call, of which it tells nobody.
 */
const SILENT_MS = 10 * 60_000

/** The user's call with an AI companion, from the request to the bill. */
export class AiVoiceCallSession extends Notifier<AiCallState> {
  readonly #calls = latest()
  #conversation: Conversation | null = null
  /**
   * Tells the user why a companion can't be called or doesn't answer, one reason at a time; the user may go on talking
   * meanwhile.
   */
  readonly #explain = guarded(async (refusal: ApiError, robotId: number) => {
    if (await handleCallStartError(refusal, robotId, this.login)) this.clearBalanceReminder()
  })
  #createUserId = 0
  /** When the call was taken, by the clock of `performance`. */
  #acceptedAt = 0
  /** When the companion's answers could last reach the phone, in the service's time. */
  #inTouchAt = 0
  /** When the user or the companion has last said something, in the service's time. */
  #heardAt = 0

  constructor(private readonly login: AbortSignal) {
    super(NO_CALL)
    callEvents.listen(
      {
        AIRobotReplyAudio: ({ audioUrl }) => {
          log(`收到AI语音回复: ${audioUrl}`)
          this.#conversation?.take({ type: 'reply', url: normalizeCdnUrl(audioUrl) })
        },
        NetCallBalanceRemind: (reminder) => {
          // The service may warn before its answer has come, which says which call is the user's.
          const { phase, callId } = this.state
          if (phase !== 'calling' && !isAbout(reminder, callId)) return
          log(`余额提醒: enough=${reminder.enough}, tips=${reminder.tips}`)
          this.patch({ balanceReminder: reminder })
        },
      },
      { signal: login },
    )
    moments.coinsBought.add(() => this.clearBalanceReminder(), { signal: login })
    moments.activitiesEnd.add(() => this.hangUp(), { signal: login })
    moments.loginLost.add(() => this.#leaveRecord(), { signal: login })
    platform.lifecycle.subscribe((state) => state === 'detached' && this.#appIsGone(), { signal: login })
    login.addEventListener('abort', () => this.#end(), { once: true })
  }

  /**
   * Calls a companion. The call costs nothing unless the microphone works and the user is still on `page`, where the
   * call began.
   */
  async startVoiceCall(robotId: number, page = this.login): Promise<void> {
    if (this.state.phase !== 'none' || page.aborted) return
    this.publish({ ...NO_CALL, phase: 'calling' })
    const wish = AbortSignal.any([page, this.login])
    const { here } = layers
    const giveUp = () => this.publish(NO_CALL)
    // Whoever leaves the page can call somebody else at once, however long the service takes to answer.
    wish.addEventListener('abort', giveUp, { once: true })
    let failure: unknown = null
    try {
      const isReady = (await isFreeToCall()) && (await isReadyToTalk(wish))
      const call = isReady ? await tellWhilePlacing(requestCall(robotId, this.login), wish) : null
      if (call && call.callId < 1) throw new Error('Nobody could hang up a call without a number')
      // Another call may have begun meanwhile.
      if (call && !wish.aborted && (await isFreeToCall()) && !wish.aborted)
        return this.#accepted(call, robotId)
      if (call) void recordCallEnd({ callId: call.callId, peer: null }, this.login)
    } catch (error) {
      log.error('创建AI通话失败: ', error)
      failure = error
    } finally {
      wish.removeEventListener('abort', giveUp)
    }
    if (wish.aborted) return
    giveUp()
    if (failure) await handleCallStartError(failure, robotId, page, here)
  }

  /**
   * Ends a call that has outlived the app, or of which the app has never heard: the service goes on billing. One without
   * a number ends with the next call; it is kept only where that one costs nothing.
   */
  async endLeftCall(): Promise<void> {
    const { callId = 0, askedAt = 0 } = (await billedCall.read()) ?? {}
    if (!callId) await sleep(askedAt + ON_ITS_WAY_MS - serviceNow(), this.login)
    // In this order, since another window's request may become its call meanwhile.
    if (this.state.phase !== 'none' || (await isRequestingCall()) || (await isInAnyCall())) return
    const left = await billedCall.read()
    if (!left || this.login.aborted) return
    await hangUp(left.callId || (await requestCall(left.robotId, this.login)).callId)
  }

  /** Hides the warning about coins: the user has bought some. */
  clearBalanceReminder(): void {
    this.patch({ balanceReminder: null })
  }

  /** Plays the answer that has waited for this tap. */
  hearAnswer(): void {
    this.#conversation?.hear()
  }

  interruptAiSpeech(): void {
    this.#conversation?.take({ type: 'interrupt' })
  }

  /** Ends the call, and then tells the service. Microphone and player are off before the service answers. */
  async hangUp(words = '通话结束'): Promise<void> {
    const { phase, callId, peer } = this.state
    if (phase !== 'accepted') return
    const seconds = this.#seconds()
    this.#end()
    showToast(words)
    await recordCallEnd({ callId, peer, seconds, createUserId: this.#createUserId }, this.login)
  }

  /**
   * Tells the service that the call is over, as the page is being closed, and leaves a record to which the next start
   * adds the bill. The browser turns the devices off by itself.
   */
  #appIsGone(): void {
    const { phase, callId } = this.state
    if (phase !== 'accepted') return
    void recordCallEnd({ callId, peer: null }, this.login)
    this.#leaveRecord()
  }

  /** Writes a record for which there is no time to ask for the bill. The next connection does that. */
  #leaveRecord(): void {
    const { phase, callId, peer } = this.state
    if (phase !== 'accepted' || !peer) return
    const [createUserID, duration] = [this.#createUserId, this.#seconds()]
    const end = { type: 'CONMMUNICATION_FINISH', createUserID, duration, needRefresh: true }
    void insertRecord(peer, { callId, callType: 'Voice', ...end })
  }

  #accepted({ callId, callerInfo, receiverInfo }: AICallInfo, robotId: number): void {
    const me = myUserId()
    const isPeer = ({ userId }: ChatUser) => userId !== 0 && userId !== me
    const peer = [callerInfo, receiverInfo].find(isPeer) ?? ChatUser.make({ userId: robotId })
    this.#createUserId = callerInfo.userId || (me ?? 0)
    this.#acceptedAt = performance.now()
    this.#inTouchAt = serviceNow()
    this.#heardAt = serviceNow()
    const { balanceReminder: early } = this.state
    const balanceReminder = isAbout(early, callId) ? early : null
    this.publish({ ...NO_CALL, phase: 'accepted', callId, peer, balanceReminder })
    MediaInterruptHub.beginCall({ callId, partnerId: peer.userId })

    const call = this.#calls.next()
    const ticking = setInterval(() => this.#tick(), 1000)
    call.addEventListener('abort', () => clearInterval(ticking), { once: true })
    this.#conversation = new Conversation(
      {
        speak: (audio) => this.#speak({ robotId: peer.userId, callId, audio }, call),
        turned: (chatState) => {
          this.#heardAt = serviceNow()
          this.patch({ chatState, waitsForTouch: false })
        },
        waitsForTouch: (waitsForTouch) => this.patch({ waitsForTouch }),
        noMicrophone: () => void this.hangUp('麦克风不可用，通话结束'),
      },
      call,
    )
    this.#conversation.start()
    openAiAudioCall()
  }

  async #speak(said: Parameters<typeof aiCallApi.speak>[0], call: AbortSignal): Promise<void> {
    try {
      await aiCallApi.speak(said, { signal: call })
    } catch (error) {
      log.error('发送语音到AI失败: ', error)
      if (error instanceof ApiError && !call.aborted) {
        if (error.code === COMPANION_GONE) void this.hangUp('该AI伙伴已下线，通话结束')
        else void this.#explain(error, said.robotId)
      }
      throw error
    }
  }

  /**
   * Counts the time of the call, and ends the call when the user's coins have run out, or when for long the phone was
   * offline or asleep, or nobody has spoken: the service doesn't say that it has ended. A user who is buying coins gets
   * more time, since news of a payment may come late.
   */
  #tick(): void {
    const { balanceReminder: reminder, elapsedSeconds: before } = this.state
    const elapsedSeconds = this.#seconds()
    this.patch({ elapsedSeconds })
    const now = serviceNow()
    if (now - this.#inTouchAt >= AWAY_MS || now - this.#heardAt >= SILENT_MS)
      return void this.hangUp('通话已结束')
    if (imStatus.state === 'connected') this.#inTouchAt = now
    if (!isShort(reminder)) return
    const duration = Math.max(
      reminder.duration - (elapsedSeconds - before),
      isBuyingOver('/ai-audio-call') ? 1 : 0,
    )
    this.patch({ balanceReminder: { ...reminder, duration } })
    if (duration === 0) void this.hangUp('余额不足，通话结束')
  }

  /** Ends the call on this side. Microphone, player and timers are off when the function returns. */
  #end(): void {
    if (this.state.phase !== 'accepted') return
    this.patch({ phase: 'closed', elapsedSeconds: this.#seconds() })
    this.#calls.abort()
    this.#conversation = null
    MediaInterruptHub.endCall()
    // The page still shows the companion while it slides away.
    void sleep(CLOSED_MS).then(() => this.publish({ ...NO_CALL, peer: this.state.peer }))
  }

  /** The call's length so far, by the clock: timers are slow in the background. */
  #seconds(): number {
    return Math.floor((performance.now() - this.#acceptedAt) / 1000)
  }
}

/** The calls of the logged-in user with companions, one at a time. */
export const aiVoiceCall = perUser((login) => new AiVoiceCallSession(login))
