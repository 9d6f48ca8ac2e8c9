import { useEffect, useLayoutEffect, useMemo, useState } from 'react'
import { recordIn } from '~/core/record'
import { useRebates } from '~/gift/answer/useRebates'
import { SuperAnimationView } from '~/gift/SuperAnimationView'
import { ChatQuoteInfo } from '~/im/models/ChatBusinessInfo'
import { voicePlayer } from '~/media/voice/VoiceMessagePlayer'
import { useBack, usePage } from '~/navigation/usePage'
import { StatusView } from '~/ui/feedback/StatusView'
import { useWatch } from '~/ui/useWatch'
import { ChatMessageListView } from '../rows/ChatMessageListView'
import { chatDetail } from '../state/chatDetail'
import { currentChatTarget, setCurrentChatTarget } from '../state/currentChatTarget'
import { newestOwnOf } from '../state/messageRules'
import { ChatAppBar } from './ChatAppBar'
import { ChatBackground } from './ChatBackground'
import css from './ChatPage.module.css'
import { ChatPageActions } from './ChatPageActions'
import { ChatProfileCard } from './ChatProfileCard'
import { ChatRiskBanner } from './floating/ChatRiskBanner'
import { CpTaskCard } from './floating/CpTaskCard'
import { FloatingTips } from './floating/FloatingTips'
import { QuickReplyStrip } from './floating/QuickReplyStrip'
import { handleChatEffect } from './handleChatEffect'
import { ChatInput } from './input/ChatInput'
import { ChatInputArea } from './input/ChatInputArea'
import { LevelUpIcon, LevelUpOverlay } from './LevelUp'
import { makeMessageActions } from './makeMessageActions'
import { playNextVoice } from './playNextVoice'
import { useDailyCalendar } from './useDailyCalendar'

/** The time after which the page has slid in and its messages have been drawn. */
const SETTLED_MS = 250

interface Props {
  id: string
  nickname: string
  /** A `ChatQuoteInfo` that the first message quotes. */
  quoteInfo: unknown
}

/** The page of the chat with one other user, or with an AI companion. */
export default function ChatPage({ id, nickname, quoteInfo }: Props) {
  const { signal, covered, forgetExtra } = usePage()
  const [page] = useState(() => new ChatPageActions(chatDetail(id), new ChatInput(id), nickname, signal))
  const { chat, input } = page
  const actions = useMemo(() => makeMessageActions(page), [page])
  const isOpening = useWatch(chat, ({ isLoading, messages }) => isLoading && messages.length === 0)

  const isGone = useWatch(chat, ({ error, detail }) => error === 'AI_OFFLINE' && !detail)

  // What lies over the messages is drawn after them. What takes room from them comes while the page still slides in and
  // takes no taps: it must not push them away under the finger.
  const [isSettled, setSettled] = useState(false)
  useEffect(() => {
    if (isOpening) return
    const timer = setTimeout(() => setSettled(true), SETTLED_MS)
    return () => clearTimeout(timer)
  }, [isOpening])

  useEffect(() => input.open(), [input])
  // The app may have ended after a text was stored as a message, but before it was removed from the draft.
  const newestOwn = useWatch(chat, ({ messages }) => newestOwnOf(messages))
  useLayoutEffect(() => {
    if (newestOwn) input.dropSentDraft(chat.state.messages)
  }, [chat, input, newestOwn])
  const [quote] = useState(() => recordIn(ChatQuoteInfo, quoteInfo))
  // biome-ignore lint/correctness/useExhaustiveDependencies: `forgetExtra` is a new function at each render
  useEffect(() => {
    if (!quote) return
    chat.setPendingQuote(quote)
    const stop = chat.subscribe(({ pendingQuote }) => {
      if (pendingQuote) return
      stop()
      forgetExtra()
    })
    return stop
  }, [chat, quote])
  useEffect(() => (covered ? undefined : chat.comeIntoSight()), [chat, covered])
  // Dialogs and effects of the chat wait until the user sees the page: they must not lie over a call.
  useEffect(
    () => (covered ? undefined : chat.effects.listen((effect) => handleChatEffect(effect, page))),
    [chat, page, covered],
  )
  useRebates(id)
  useDailyCalendar(chat, isSettled, signal)
  useBack(() => input.closePanel())

  // Another chat may have been opened above this one. A voice that is being played belongs to one of the two.
  const [playNext] = useState(() => (url: string) => playNextVoice(chat, url))
  useEffect(() => {
    if (covered) return
    setCurrentChatTarget(id)
    if (voicePlayer.onFinished !== playNext) voicePlayer.stop()
    voicePlayer.onFinished = playNext
  }, [covered, id, playNext])
  useEffect(
    () => () => {
      if (currentChatTarget().state === id) setCurrentChatTarget('')
      // While this page still slides out, the chat below may already play a voice.
      if (voicePlayer.onFinished !== playNext) return
      voicePlayer.onFinished = null
      voicePlayer.stop()
    },
    [id, playNext],
  )

  return (
    <main className={css.page}>
      <ChatBackground chat={chat} />
      <ChatAppBar page={page} />
      <ChatRiskBanner page={page} />
      <CpTaskCard chat={chat} />
      <div className={css.messages}>
        {isOpening ? (
          <div className={css.opening}>
            <StatusView kind="loading" message="加载中.." />
          </div>
        ) : (
          <ChatMessageListView
            ref={page.list}
            chat={chat}
            actions={actions}
            profile={<ChatProfileCard chat={chat} />}
            onTap={page.closePanel}
          />
        )}
        {isSettled && <FloatingTips page={page} />}
      </div>
      {!isOpening && <QuickReplyStrip page={page} />}
      {isGone ? (
        <p className={css.gone} role="status">
          该AI伙伴已下线
        </p>
      ) : (
        <ChatInputArea page={page} />
      )}
      <div className={css.effects}>
        <SuperAnimationView queue={page.animations} />
      </div>
      <LevelUpIcon chat={chat} />
      <LevelUpOverlay chat={chat} text={page.levelUp} />
    </main>
  )
}
