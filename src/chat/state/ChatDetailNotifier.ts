import type { JsonMap } from '~/core/json'
import { moments } from '~/core/moments'
import { currentSessionProvider } from '~/core/session'
import { unawaited } from '~/core/signals'
import { changeMessage } from '~/im/changeMessage'
import { imManager } from '~/im/connection/IMManager'
import { keepSentText } from '~/im/conversations/drafts'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { noticeEvents } from '~/im/events/noticeEvents'
import { pictureSizeMark, unsentMark } from '~/im/localExtra'
import type { ExpressionAnimationBean } from '~/im/messageTypes/expressionMessages'
import { ChatImageBean, ChatVoiceBean } from '~/im/messageTypes/mediaMessages'
import type { ContentToSend } from '~/im/messageTypes/messageTypes'
import { ChatBusinessInfo, type ChatQuoteInfo } from '~/im/models/ChatBusinessInfo'
import type { ChatMessage } from '~/im/models/ChatMessage'
import type { IntimateBean } from '~/im/models/IntimateBean'
import type { TplBean } from '~/im/models/TplBean'
import { ImMessageSender, NOT_OPEN } from '~/im/send/ImMessageSender'
import { myUserId } from '~/im/userIds'
import { TransportError } from '~/net/TransportError'
import { platform } from '~/platform/current'
import { withChange } from '~/platform/imMessages'
import { log } from '~/platform/log'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { aiChatApi } from '../chatApi'
import type { MessageDetailModel } from '../models/MessageDetailModel'
import { checkRedAttention } from '../prompts/checkRedAttention'
import { promptOwnProfile, promptPeerRealPerson } from '../prompts/dailyPrompts'
import { insertNotice } from '../prompts/notices'
import { deliver, failureText } from '../sending/deliver'
import { drawMagicEmojiResult, playedAnew } from '../sending/magicEmoji'
import type { SendableType } from '../sending/sendKinds'
import { ChatMessages } from './ChatMessages'
import { loadDetail, peerOf } from './loadDetail'

const BANNER_MS = 10_000

/**
 * One private chat: its messages, its details from the service, and all sending. It lives while a view watches it or
 * something is still being sent, at most until the logout.
 */
export class ChatDetailNotifier extends ChatMessages {
  #bannerTimer: ReturnType<typeof setTimeout> | undefined
  #detailLoaded = Promise.resolve()
  #renewals = 0
  #hasSaidOpening = false

  protected override begin(): void {
    super.begin()
    const options = { signal: this.signal }
    noticeEvents.listen({ IntimateChange: (change) => this.#changeIntimacy(change) }, options)
    // The detail may have been lost on the way although the messaging connection has held.
    moments.networkBack.add(() => this.keepAliveFor(this.#loadMissing()), options)
    moments.membershipChanged.add(() => this.keepAliveFor(this.renewDetail()), options)
    moments.coinsBought.add(() => this.keepAliveFor(this.renewDetail()), options)
    moments.userBack.add(() => this.keepAliveFor(this.renewDetail()), options)
    // Whoever has just bought coins on another page needs no others when they are back.
    const sales = ['rechargeScene', 'goldExpendBubble']
    moments.coinsBought.add(() => this.effects.drop(({ kind }) => sales.includes(kind)), options)
    // The detail has the user's own name and portrait, too.
    currentSessionProvider.subscribe(() => this.keepAliveFor(this.renewDetail()), options)
    this.signal.addEventListener('abort', () => clearTimeout(this.#bannerTimer), { once: true })
    this.keepAliveFor(this.#load())
  }

  /** Reads the stored messages and asks the service for the detail at the same time. */
  async #load(): Promise<void> {
    try {
      this.#detailLoaded = this.#loadDetail()
      await Promise.all([this.#detailLoaded, this.readHistory()])
      await this.#sayOpening()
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
    this.#takeDetail(detail)
    if (detail.tipsInfo) this.keepAliveFor(this.#insertTip(detail.tipsInfo))
  }

  /** Puts the service's words into the chat, which a tapped notification may have opened before its messages are there. */
  async #insertTip(tip: TplBean): Promise<void> {
    await imManager.settled()
    this.signal.throwIfAborted()
    await insertNotice(this.sender, tip)
  }

  /** Shows a detail, and writes the next messages by it: close friends have bubbles of their own. */
  #takeDetail(detail: MessageDetailModel): void {
    this.sender = new ImMessageSender(this.targetId, peerOf(detail), detail.user)
    this.patch({ detail })
  }

  /**
   * Loads the detail again: members and close friends have other prices and bubbles, and the other may have come or gone
   * while the app was away. A phone that has just woken up may have no line yet.
   */
  async renewDetail(): Promise<void> {
    const asked = ++this.#renewals
    await this.#detailLoaded
    const { detail, error } = await loadDetail(this)
    if (!detail) this.patch({ error })
    // An answer that comes after a later request is out of date.
    if (asked !== this.#renewals) return
    if (detail) return this.#takeDetail(detail)
    const again = () => this.keepAliveFor(this.renewDetail())
    moments.networkBack.add(again, { once: true, signal: this.signal })
  }

  protected override async onConnected(): Promise<void> {
    await Promise.all([super.onConnected(), this.#loadMissing()])
    await this.#sayOpening()
  }

  /** Loads the detail if it is still missing after the running load. */
  async #loadMissing(): Promise<void> {
    this.#detailLoaded = this.#detailLoaded.then(() => (this.state.detail ? undefined : this.#loadDetail()))
    await this.#detailLoaded
    await this.#sayOpening()
  }

  /**
   * Shows the notices of an opened chat, or lets a companion speak first, as soon as messages and detail have been loaded.
   * Happens once; again only for a companion that has heard nothing.
   */
  async #sayOpening(): Promise<void> {
    if (this.#hasSaidOpening || !this.hasNewest || !(this.state.detail || this.isAiTarget)) return
    this.#hasSaidOpening = true
    this.correctTimes()
    if (this.isAiTarget) return this.#askForOpening()
    await promptPeerRealPerson(this)
    await promptOwnProfile(this)
    checkRedAttention(this, this.state.messages)
  }

  async #askForOpening(): Promise<void> {
    const { messages, hasMore } = this.state
    if (messages.length > 0 || hasMore) return
    const isLineDead = !this.state.detail
    try {
      await aiChatApi.initMsg({ robotId: this.targetIdNumber }, { signal: this.signal })
    } catch (error) {
      if (this.signal.aborted) return
      if (this.isWatched) tellFailure(error)
      // On a line that brings nothing the companion has heard nothing either: it is asked again with the detail, which may
      // have come meanwhile. Otherwise only the answer may have been lost, and the greeting still comes.
      if (!isLineDead || !(error instanceof TransportError)) return
      this.#hasSaidOpening = false
      if (this.state.detail) await this.#sayOpening()
    }
  }

  #changeIntimacy({ userIds, ...change }: IntimateBean): void {
    const { detail } = this.state
    if (!detail?.intimate || !userIds.includes(myUserId() ?? 0) || !userIds.includes(this.targetIdNumber))
      return
    const { intimateLevel, nextIntimateLevel, intimateNum, nextIntimateNum } = change
    const intimate = { ...detail.intimate, intimateLevel, nextIntimateLevel, intimateNum, nextIntimateNum }
    this.patch({ detail: { ...detail, intimate } })
    if (intimateLevel === detail.intimate.intimateLevel) return
    const isHigher = intimateLevel > detail.intimate.intimateLevel
    this.keepAliveFor(this.renewDetail().then(() => isHigher && this.#celebrate(intimateLevel)))
  }

  /** Celebrates a new level, unless it is gone: the news may have waited for a user who was offline. */
  #celebrate(level: number): void {
    if (this.state.detail?.intimate?.intimateLevel !== level) return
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

  /** Sets the post that the next message quotes; null removes it. */
  setPendingQuote(pendingQuote: ChatQuoteInfo | null): void {
    this.patch({ pendingQuote })
  }

  // The next functions send. True means that the message is in the list, which shows how it gets on. False means that
  // it could not be taken, and stays in the input.

  /** Sends the text of the input, or a quick reply. */
  sendChatText(text: string, replyId?: number): boolean {
    const content = text.trim()
    return content !== '' && this.#send('Text', content, { replyId })
  }

  sendPicture(localUrl: string, width: number, height: number): boolean {
    const picture = ChatImageBean.make({ localUrl, width, height })
    return this.#send('Pic', picture, { marks: pictureSizeMark(width, height) })
  }

  sendVoice(localUrl: string, seconds: number): boolean {
    return this.#send('Audio', ChatVoiceBean.make({ localUrl, duration: seconds }))
  }

  /** Sends an animated emoji. Dice and finger guess get their result here. */
  sendAnimatedEmoji(emoji: ExpressionAnimationBean): boolean {
    return this.#send('Expression_Animation', { ...emoji, result: drawMagicEmojiResult(emoji.name) })
  }

  #send<Type extends SendableType>(
    type: Type,
    content: ContentToSend<Type>,
    { replyId, marks }: { replyId?: number; marks?: JsonMap } = {},
  ): boolean {
    const { pendingQuote: quoteInfo } = this.state
    const created = this.sender.create(type, content, ChatBusinessInfo.make({ quoteInfo }))
    if (!created) return this.#refuse()
    if (quoteInfo) this.setPendingQuote(null)
    this.correctTimes()
    const file = 'localPath' in created.content ? created.content.localPath : null
    const row = withChange(created, {
      sentTime: this.timeForNew(),
      localExtra: { ...unsentMark(file ? 'UPLOAD' : 'WEB'), ...marks },
    })
    const message = parseImMessage(row)
    this.add(message)
    if (message.type === 'Text') unawaited(keepSentText(row, String(content)), logUnkept)
    const stored = this.sender.insert(row).catch(logUnkept)
    if (file) unawaited(platform.files.keep(file), logUnkept)
    this.keepAliveFor(deliver(this, message, { stored, replyId }))
    return true
  }

  /**
   * Sends a failed message again, from the step that has failed. The message moves to the end, since the peer gets it
   * last too.
   */
  resendMessage({ localId }: ChatMessage): void {
    const failed = this.find(localId)
    if (failed?.sdkMessage.sentStatus !== 'failed') return
    if (!imManager.currentEngine) return void this.#refuse()
    log(`resendMessage failType=${failed.failType}`)
    const message = changeMessage(failed, {
      ...playedAnew(failed),
      sentStatus: 'sending',
      sentTime: this.timeForNew(),
    })
    this.keepAliveFor(deliver(this, message, { again: failed.failType ?? 'IM' }))
  }

  /** Refuses to send while messaging is not open: a message could be paid for, but not sent. */
  #refuse(): false {
    log('消息发送器未初始化')
    this.patch({ error: '消息发送器未初始化' })
    showToast(failureText(NOT_OPEN))
    return false
  }
}

const logUnkept = (error: unknown) => log.error('A message could not be stored', error)
