import { moments } from '~/core/moments'
import { imManager } from '~/im/connection/IMManager'
import { noticeEvents } from '~/im/events/noticeEvents'
import type { ExpressionAnimationBean } from '~/im/messageTypes/expressionMessages'
import { ChatImageBean, ChatVoiceBean } from '~/im/messageTypes/mediaMessages'
import { ChatBusinessInfo, type ChatQuoteInfo } from '~/im/models/ChatBusinessInfo'
import { type ChatContent, type ChatMessage, DISPLAY, makeChatMessage } from '~/im/models/ChatMessage'
import type { IntimateBean } from '~/im/models/IntimateBean'
import { ImMessageSender } from '~/im/send/ImMessageSender'
import { myUserId } from '~/im/userIds'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import { aiChatApi } from '../chatApi'
import { checkRedAttention } from '../prompts/checkRedAttention'
import { promptOwnProfile, promptPeerRealPerson } from '../prompts/dailyPrompts'
import { insertNotice } from '../prompts/notices'
import { type Delivery, deliver, failureText } from '../sending/deliver'
import { drawMagicEmojiResult } from '../sending/magicEmoji'
import { prepareResend } from '../sending/prepareResend'
import { ChatMessages } from './ChatMessages'
import { loadDetail, peerOf } from './loadDetail'

const BANNER_MS = 10_000

/**
 * One private chat: its messages, what the service says about it, and all sending. It lives while a view
 * watches it or something is still being sent, at most until the logout.
 */
export class ChatDetailNotifier extends ChatMessages {
  #bannerTimer: ReturnType<typeof setTimeout> | undefined
  #detailLoaded = Promise.resolve()
  #hasBegun = false

  constructor(targetId: string) {
    super(targetId)
    noticeEvents.listen({ IntimateChange: (change) => this.#changeIntimacy(change) }, { signal: this.signal })
    // The connection of the messages can outlive a network that lost the detail.
    const stop = moments.networkBack.add(() => this.keepAliveFor(this.#loadMissing()))
    this.signal.addEventListener('abort', stop, { once: true })
    this.signal.addEventListener('abort', () => clearTimeout(this.#bannerTimer), { once: true })
    this.keepAliveFor(this.#load())
  }

  /** The messages of this device and the word of the service come side by side. */
  async #load(): Promise<void> {
    this.patch({ isLoading: true })
    try {
      void this.markConversationRead()
      this.#detailLoaded = this.#loadDetail()
      await Promise.all([this.#detailLoaded, this.readHistory()])
      await this.#begin()
    } catch (error) {
      this.signal.throwIfAborted()
      log.error('初始化聊天详情失败: ', error)
      this.patch({ error: String(error) })
    }
    this.signal.throwIfAborted()
    this.patch({ isLoading: false })
  }

  async #loadDetail(): Promise<void> {
    const { detail, error } = await loadDetail(this)
    if (!detail) return this.patch({ error })
    this.sender = new ImMessageSender(this.targetId, peerOf(detail), detail.user)
    this.patch({ detail })
    if (detail.tipsInfo) void insertNotice(this.sender, detail.tipsInfo)
  }

  protected override async onConnected(): Promise<void> {
    await Promise.all([super.onConnected(), this.#loadMissing()])
    await this.#begin()
  }

  /** Loads the detail unless it is there, or what is under way brings it. */
  async #loadMissing(): Promise<void> {
    this.#detailLoaded = this.#detailLoaded.then(() => (this.state.detail ? undefined : this.#loadDetail()))
    await this.#detailLoaded
    await this.#begin()
  }

  /** What the chat says by itself, once, when it knows what has been said and by whom. */
  async #begin(): Promise<void> {
    if (this.#hasBegun || !this.hasNewest || !(this.state.detail || this.isAiTarget)) return
    this.#hasBegun = true
    if (this.isAiTarget) return this.#askForOpening()
    await promptPeerRealPerson(this)
    await promptOwnProfile(this)
    checkRedAttention(this, this.state.messages)
  }

  async #askForOpening(): Promise<void> {
    const { messages, hasMore } = this.state
    if (messages.length > 0 || hasMore) return
    try {
      await aiChatApi.initMsg({ robotId: this.targetIdNumber }, { signal: this.signal })
    } catch (error) {
      if (!this.signal.aborted) log.error('AI开场白请求失败: ', error)
    }
  }

  #changeIntimacy({ userIds, ...change }: IntimateBean): void {
    const { detail } = this.state
    if (!detail?.intimate || !userIds.includes(myUserId() ?? 0) || !userIds.includes(this.targetIdNumber))
      return
    const { intimateLevel, nextIntimateLevel, intimateNum, nextIntimateNum } = change
    const intimate = { ...detail.intimate, intimateLevel, nextIntimateLevel, intimateNum, nextIntimateNum }
    this.patch({ detail: { ...detail, intimate } })
    if (intimateLevel > detail.intimate.intimateLevel) this.#celebrate(intimateLevel)
  }

  #celebrate(level: number): void {
    const levelUpText = `恭喜亲密等级升级至Lv.${level}`
    this.patch({ showLevelUpBanner: true, levelUpText })
    this.effects.push({ kind: 'levelUpFullScreen', text: levelUpText })
    clearTimeout(this.#bannerTimer)
    this.#bannerTimer = setTimeout(() => this.hideLevelUpBanner(), BANNER_MS)
  }

  hideLevelUpBanner(): void {
    clearTimeout(this.#bannerTimer)
    this.patch({ showLevelUpBanner: false })
  }

  /** The post that the next message quotes; none drops it. */
  setPendingQuote(pendingQuote: ChatQuoteInfo | null): void {
    this.patch({ pendingQuote })
  }

  // Sending. The message stands in the list when these return; false when it could not be taken, and then
  // the input keeps it. Progress and failure show on the message.

  /** The text of the input, or of a quick reply. */
  sendChatText(text: string, replyId?: number): boolean {
    const content = text.trim()
    return content !== '' && this.#send('Text', content, replyId)
  }

  sendPicture(localUrl: string, width: number, height: number): boolean {
    return this.#send('Pic', ChatImageBean.make({ localUrl, width, height }))
  }

  sendVoice(localUrl: string, seconds: number): boolean {
    return this.#send('Audio', ChatVoiceBean.make({ localUrl, duration: seconds }))
  }

  /** An animated emoji; dice and finger guess get their result here. */
  sendAnimatedEmoji(emoji: ExpressionAnimationBean): boolean {
    return this.#send('Expression_Animation', { ...emoji, result: drawMagicEmojiResult(emoji.name) })
  }

  #send(type: string, content: ChatContent, replyId?: number): boolean {
    if (!this.#canSend()) return false
    const { pendingQuote: quoteInfo } = this.state
    const business = ChatBusinessInfo.make({ quoteInfo })
    const message = makeChatMessage({ type, content, displayKind: DISPLAY.own, status: 'sending', business })
    if (quoteInfo) this.setPendingQuote(null)
    this.#deliver(message, { from: 'UPLOAD', replyId })
    return true
  }

  /** Sends a failed message again, from the stage at which it failed. */
  resendMessage({ localId }: ChatMessage): void {
    const failed = this.state.messages.findLast((message) => message.localId === localId)
    if (!failed || (failed.status ?? failed.sdkMessage?.sentStatus) !== 'failed' || !this.#canSend()) return
    log(`resendMessage failType=${failed.failType}`)
    const { message, from } = prepareResend(failed, this.isAiTarget)
    this.#deliver(message, { from, again: true })
  }

  /** Nothing is paid for that could not leave this device. */
  #canSend(): boolean {
    if (imManager.currentEngine) return true
    log('消息发送器未初始化')
    this.patch({ error: '消息发送器未初始化' })
    showToast(failureText(undefined))
    return false
  }

  #deliver(message: ChatMessage, delivery: Delivery): void {
    this.upsertMessage(message)
    this.keepAliveFor(deliver(this, message, delivery))
  }
}
