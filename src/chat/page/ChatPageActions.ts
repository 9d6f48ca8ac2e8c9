import { openAuthCenter } from '~/account/public'
import { showAiCall } from '~/ai/public'
import { showQuickReplies } from '~/chat/public'
import { guarded } from '~/core/guarded'
import { unawaited } from '~/core/signals'
import { AnimationQueue } from '~/gift/effects/AnimationQueue'
import { showGiftPanel } from '~/gift/public'
import type { ExpressionAnimationBean } from '~/im/messageTypes/expressionMessages'
import { userCache } from '~/im/UserCacheManager'
import { forgetFile } from '~/media/forgetFile'
import { compressImageToJpeg } from '~/media/pictures/compressImageToJpeg'
import { pickOneImage } from '~/media/pictures/pickImages'
import type { ApiError } from '~/net/ApiError'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showToast } from '~/ui/feedback/toast'
import { dismissKeyboard } from '~/ui/helpers/dismissKeyboard'
import { openAiChatPay } from '../actions/handleTipAction'
import { openFriendSpace, openIntimacyLevel } from '../actions/intimacyActions'
import { startPeerCall } from '../actions/startPeerCall'
import type { MessageListHandle } from '../rows/ChatMessageListView'
import type { ChatDetailNotifier } from '../state/ChatDetailNotifier'
import { newestOwnOf } from '../state/messageRules'
import type { ChatInput } from './input/ChatInput'
import { confirmPicture } from './input/confirmPicture'
import { MAX_LENGTH } from './input/editText'
import { PassingText } from './PassingText'

/** The shorter side of pictures that are sent, in pixels; larger ones are made smaller. */
const SHORTER_SIDE = 1024

/** The actions of a chat page's buttons. The object stays the same for as long as the page lives. */
export class ChatPageActions {
  /** The list of messages, while it is drawn. */
  readonly list: { current: MessageListHandle | null } = { current: null }
  /** The hint that is shown beside the input. */
  readonly bubble = new PassingText({ endsWithFirst: true })
  /** The new level of intimacy that is celebrated over the page. */
  readonly levelUp = new PassingText()
  /** The effects of gifts, over the messages. */
  readonly animations: AnimationQueue

  constructor(
    readonly chat: ChatDetailNotifier,
    readonly input: ChatInput,
    /** The name with which the page was opened. Their own message may have brought it. */
    private readonly openedWith: string,
    /** Aborts when the page is closed. */
    readonly signal: AbortSignal,
  ) {
    this.animations = new AnimationQueue(signal)
  }

  /** What the peer is called until the chat's details are there. */
  get nickname(): string {
    const { targetId } = this.chat
    if (userCache().isNameless(targetId)) return targetId
    // A tapped notification brings no name.
    return this.openedWith || (userCache().lookup(targetId)?.nickname ?? '')
  }

  readonly scrollToNewest = (): void => this.list.current?.scrollToNewest()

  /** Closes the keyboard, or the panel in its place. */
  readonly closePanel = (): void => {
    dismissKeyboard()
    this.input.closePanel()
  }

  /** Sends the text in the input; false when there is none, or it could not be taken. */
  readonly sendText = (): boolean => {
    const { state } = this.input
    if (state.text.length > MAX_LENGTH) {
      // An input method still held the last word open. The user sees what is left of it before it is sent.
      this.input.write(state)
      return false
    }
    if (!this.chat.sendChatText(state.text)) {
      this.input.keepDraft()
      return false
    }
    this.input.clear()
    this.scrollToNewest()
    return true
  }

  /**
   * Sends a text that the page has offered. Greetings have an id, by which the service counts them. A companion's proposals
   * stay until it has got the answer, and on a slow line somebody may tap the same one again.
   */
  readonly sendSuggestion = (text: string, replyId?: number): void => {
    const newest = newestOwnOf(this.chat.state.messages)
    if (newest?.sdkMessage.sentStatus === 'sending' && newest.content === text.trim()) return
    this.chat.sendChatText(text, replyId)
    this.scrollToNewest()
  }

  readonly sendVoice = (path: string, seconds: number): void => {
    this.chat.sendVoice(path, seconds)
    this.#sent()
  }

  readonly sendAnimatedEmoji = (emoji: ExpressionAnimationBean): void => {
    this.chat.sendAnimatedEmoji(emoji)
    this.#sent()
  }

  readonly sendPicture = (): void => this.#run(async () => this.#sendPicture(await pickOneImage(this.signal)))

  readonly sendPasted = (picture: File): void =>
    this.#run(async () => {
      const { path } = platform.files.create(picture.name || 'picture.png', picture)
      if (await confirmPicture(path, this.signal)) this.#sendPicture(path)
      else forgetFile(path)
    })

  readonly openQuickReplies = (): void =>
    this.#run(async () => {
      const text = await showQuickReplies(this.signal)
      if (this.signal.aborted) return
      if (text) {
        this.chat.sendChatText(text)
        this.#sent()
      } else if (this.chat.state.detail?.showSystemReply) {
        // The user may have changed the greetings that are offered above the input.
        await this.chat.renewDetail()
      }
    })

  readonly openGiftPanel = (): void =>
    this.#run(() =>
      showGiftPanel(this.chat.targetId, {
        quote: this.chat.state.pendingQuote,
        onQuoteSent: () => this.chat.setPendingQuote(null),
      }),
    )

  readonly openFriendSpace = (): void => void openFriendSpace(this.chat.targetIdNumber)

  readonly openIntimacyLevel = (): void => void openIntimacyLevel(this.chat.targetIdNumber)

  readonly openAiChatPay = (): void => openAiChatPay(this.chat)

  /**
   * Asks for the verification without which a message was refused, once for all that are refused meanwhile. The
   * refusal's text is the reason, then "_" and what the verification brings.
   */
  readonly remindOfVerification = guarded(async (refusal: ApiError) => {
    const [reason, hint] = refusal.reason.split('_')
    const agreed = await showConfirmDialog(
      reason || '完成真人认证与实名认证后，可以继续发消息，并获得以下特权：',
      { title: '认证提醒', hint, confirmText: '立即认证', signal: this.signal },
    )
    if (agreed) void openAuthCenter()
  })

  readonly call = (): void => {
    this.input.closePanel()
    const { chat } = this
    if (!chat.isAiTarget) startPeerCall(chat, this.nickname)
    else if (chat.targetIdNumber > 0) this.#run(() => showAiCall(chat.targetIdNumber))
  }

  /** Sends a picture once it is small enough. On a slow phone the user may have left the chat by then. */
  #sendPicture(path: string | null): void {
    if (path) this.chat.keepAliveFor(this.#shrinkAndSend(path))
  }

  async #shrinkAndSend(path: string): Promise<void> {
    const name = `compressed_${Date.now()}.jpg`
    const picture = await compressImageToJpeg(path, { shorterSide: SHORTER_SIDE, name })
    forgetFile(path)
    if (this.chat.signal.aborted) return
    if (!picture) return showToast('图片无法读取，请换一张')
    this.chat.sendPicture(picture.path, picture.width, picture.height)
    this.scrollToNewest()
  }

  #sent(): void {
    this.input.closePanel()
    this.scrollToNewest()
  }

  /**
   * Runs an action that begins by opening something over the page, where no second tap reaches the button. Any other
   * is `guarded`.
   */
  #run(action: () => Promise<unknown>): void {
    unawaited(action(), (error) => log.error('聊天页面操作失败: ', error))
  }
}
