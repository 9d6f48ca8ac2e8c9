import { beautify } from '~/call/beauty/beautify'
import { buildSettings } from '~/core/buildSettings'
import { limit } from '~/core/limit'
import { Notifier } from '~/core/Notifier'
import { userIdProvider } from '~/core/session'
import { latest } from '~/core/signals'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import { type RtcEngine, RtcError, type RtcEvent, type RtcJoin, type RtcTexture } from '~/platform/rtc'
import { tellOfLostCode } from '~/ui/dialogs/tellOfLostCode'
import { showToast, toastQueue } from '~/ui/feedback/toast'
import { NO_CHANNEL, type RtcState } from './RtcState'

/** The data of a call with which the user can join its channel. */
export interface CallParams {
  readonly callId: number
  readonly channelId: string
  readonly token: string
  /** The user's number in the channel; -1 stands for the user's id. */
  readonly optionalUid: number
  readonly localRealUser: boolean
}

/** Functions that are called when something happens to the sound and the pictures. */
export interface RtcHooks {
  onJoined?(): void
  onLeft?(): void
  onRemoteJoined?(uid: number): void
  /** The other party has left; with `dropped` they are only no longer heard of, which HarmonyOS never says. */
  onRemoteLeft?(uid: number, dropped: boolean): void
  /** The user's own line is lost for good. */
  onConnectionLost?(): void
  /** Something has gone wrong. If the user can mend it, they have already read how. */
  onError?(text: string): void
  onLocalVideoReady?(): void
}

const NO_PARAMS: CallParams = { callId: 0, channelId: '', token: '', optionalUid: -1, localRealUser: true }
/** The longest time until the place of the user's own picture opens. */
const PICTURE_MS = 300
const NO_NETWORK = '当前没有可用的网络，无法传送声音和画面'
const LOST = {
  microphone: '麦克风不可用，对方听不到你的声音',
  camera: '摄像头不可用，对方看不到你的画面',
}

/**
 * The sound and the pictures of the present call. Joining, leaving and releasing run one after the other. Leaving turns
 * microphone and camera off at once, whatever is still under way. No operation throws.
 */
export class AgoraService extends Notifier<RtcState> {
  hooks: RtcHooks = {}
  #params = NO_PARAMS
  #engine: Promise<RtcEngine> | null = null
  /** The engine once it is configured; null before. */
  #ready: RtcEngine | null = null
  readonly #inTurn = limit(1)
  readonly #calls = latest()
  #call: AbortSignal | null = null
  #pictureTimer: ReturnType<typeof setTimeout> | undefined

  constructor() {
    super(NO_CHANNEL)
  }

  setCallParams(params: CallParams): void {
    this.#params = params
    this.patch({ localRealUser: params.localRealUser })
    // The engine is made while the call rings. After a failure the next step that needs it tries again.
    this.#init().catch(() => {})
  }

  /**
   * Opens microphone and camera, which happens before the other side hears that the call was accepted. False when they
   * can't be opened.
   */
  openDevices(isVideo: boolean, signal: AbortSignal): Promise<boolean> {
    const ended = AbortSignal.any([this.#presentCall(), signal])
    const join = this.#joinOf(isVideo)
    return this.#inTurn(async () => {
      try {
        const engine = await this.#init()
        ended.throwIfAborted()
        await engine.openDevices(join, ended)
        ended.throwIfAborted()
        return true
      } catch (error) {
        this.#ready?.closeDevices()
        if (!ended.aborted) this.#fail('AgoraService: 打开设备失败', error)
        return false
      }
    })
  }

  /**
   * Joins the channel of the call. True when the join is on its way; `onJoined` tells when it is done. When the signal
   * aborts, the channel is left at once.
   */
  async joinChannel(isVideo: boolean, signal: AbortSignal): Promise<boolean> {
    if (this.state.joining || this.state.joined) return true
    const join = this.#joinOf(isVideo)
    if (!join.channelId || (!join.token && !isOhos())) {
      this.hooks.onError?.('通话参数不完整')
      return false
    }
    const call = this.#presentCall()
    const ended = AbortSignal.any([call, signal])
    this.patch({ joining: true, localVideoEnabled: isVideo, localVideoReady: false })
    return this.#inTurn(async () => {
      try {
        const engine = await this.#init()
        ended.throwIfAborted()
        if (join.camera) this.#expectPicture()
        await engine.joinChannel(join, (event) => call.aborted || this.#take(event), ended)
        ended.throwIfAborted()
        this.patch({ speakerOn: isVideo })
        log(`AgoraService: 发起加入频道 channel=${join.channelId}, uid=${join.uid}, isVideo=${isVideo}`)
        return true
      } catch (error) {
        await this.#ready?.leaveChannel().catch(() => {})
        if (!ended.aborted) {
          this.patch({ joining: false })
          this.#fail('AgoraService: 加入频道失败', error)
        }
        return false
      }
    })
  }

  async leaveChannel(): Promise<void> {
    this.#calls.abort()
    this.#call = null
    this.#ready?.closeDevices()
    clearTimeout(this.#pictureTimer)
    this.#params = NO_PARAMS
    this.publish({ ...NO_CHANNEL, initialized: this.state.initialized })
    await this.#inTurn(async () => {
      await this.#ready?.leaveChannel().catch((error) => log.error('AgoraService: 离开频道失败', error))
      if (!this.#call) this.hooks.onLeft?.()
    })
  }

  async enableLocalVideo(on: boolean): Promise<void> {
    if (!this.#ready) return
    this.patch({ localVideoEnabled: on })
    await this.#try('AgoraService: 视频设置失败', (engine) =>
      engine.enableLocalVideo({ enable: on && this.state.localRealUser }),
    )
  }

  async switchCamera(): Promise<void> {
    if (!this.state.localVideoEnabled || !this.state.localRealUser) return
    await this.#try('AgoraService: 切换摄像头失败', (engine) => engine.switchCamera())
  }

  async setSpeakerphone(on: boolean): Promise<void> {
    const done = await this.#try('AgoraService: 扬声器设置失败', (engine) =>
      engine.setSpeakerphone({ enable: on }).catch((error) => {
        if (error instanceof RtcError) showToast(error.message)
        throw error
      }),
    )
    if (done) this.patch({ speakerOn: on })
  }

  async muteLocalAudio(mute: boolean): Promise<void> {
    const done = await this.#try('AgoraService: 静音设置失败', (engine) => engine.muteLocalAudio({ mute }))
    if (done) this.patch({ muted: mute })
  }

  async release(): Promise<void> {
    await this.leaveChannel()
    await this.#inTurn(async () => {
      if (this.#call) return
      await this.#try('AgoraService: 释放资源失败', (engine) => engine.release())
      this.#engine = null
      this.#ready = null
      this.publish(NO_CHANNEL)
    })
  }

  createTexture(side: 'local' | 'remote'): RtcTexture | null {
    const engine = this.#ready
    return (side === 'local' ? engine?.createLocalTexture() : engine?.createRemoteTexture()) ?? null
  }

  /** A signal that aborts when the channel is left. */
  #presentCall(): AbortSignal {
    this.#call ??= this.#calls.next()
    return this.#call
  }

  #joinOf(isVideo: boolean): RtcJoin {
    const { channelId, token, optionalUid, localRealUser } = this.#params
    const uid = optionalUid === -1 ? (userIdProvider.state ?? 0) : optionalUid
    return { channelId, token, uid, isVideo, camera: isVideo && localRealUser, changePicture: beautify }
  }

  #init(): Promise<RtcEngine> {
    this.#engine ??= this.#create().catch((error) => {
      this.#engine = null
      throw error
    })
    return this.#engine
  }

  async #create(): Promise<RtcEngine> {
    const appId = buildSettings.keys.rtc.trim()
    if (!appId) throw new Error('Agora AppId 未配置')
    const engine = await platform.createRtcEngine()
    await engine.configure({ appId })
    this.#ready = engine
    this.patch({ initialized: true })
    log('AgoraService: 初始化成功')
    return engine
  }

  async #try(failure: string, work: (engine: RtcEngine) => Promise<void>): Promise<boolean> {
    if (!this.#ready) return false
    try {
      await work(this.#ready)
      return true
    } catch (error) {
      log.error(failure, error)
      return false
    }
  }

  #fail(what: string, error: unknown): void {
    log.error(what, error)
    const text = error instanceof Error ? error.message : String(error)
    if (error instanceof RtcError) showToast(text)
    // Without an engine it is the engine's code that has not come.
    else if (!this.#ready) void tellOfLostCode()
    this.hooks.onError?.(text)
  }

  #expectPicture(): void {
    clearTimeout(this.#pictureTimer)
    this.#pictureTimer = setTimeout(() => this.#showPicture(), PICTURE_MS)
  }

  #showPicture(): void {
    clearTimeout(this.#pictureTimer)
    if (this.state.localVideoReady) return
    this.patch({ localVideoReady: true })
    this.hooks.onLocalVideoReady?.()
  }

  #take(event: RtcEvent): void {
    const { hooks } = this
    if (event.type === 'onJoinChannelSuccess') {
      this.patch({ joining: false, joined: true })
      hooks.onJoined?.()
    } else if (event.type === 'onUserJoined') {
      this.patch({ remoteUid: event.uid })
      hooks.onRemoteJoined?.(event.uid)
    } else if (event.type === 'onUserOffline') {
      this.patch({ remoteUid: null, remoteVideoReady: false })
      hooks.onRemoteLeft?.(event.uid, event.dropped && !isOhos())
    } else if (event.type === 'onNoNetwork') {
      showToast(NO_NETWORK)
      hooks.onError?.(NO_NETWORK)
    } else if (event.type === 'onLocalDeviceChanged') {
      const { device, isLost } = event
      this.patch(device === 'camera' ? { cameraLost: isLost } : { microphoneLost: isLost })
      if (isLost) showToast(LOST[device])
      else toastQueue.withdraw(LOST[device])
    } else if (event.type === 'onConnectionLost') {
      this.patch({ remoteUid: null, remoteVideoReady: false })
      hooks.onConnectionLost?.()
    } else if (event.type === 'onError') {
      hooks.onError?.(event.message.trim() || `code=${event.errorCode}`)
    } else if (event.type === 'onRemoteVideoStateChanged') {
      this.patch({ remoteVideoReady: event.isOn })
    } else if (event.width > 0 && event.height > 0) {
      this.#showPicture()
    }
  }
}

export const agoraService = new AgoraService()
