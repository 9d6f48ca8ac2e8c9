import { useEffect } from 'react'
import { BalanceWarning } from '~/call/page/BalanceWarning'
import { useBack, usePage } from '~/navigation/usePage'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { formatCallDuration } from '~/ui/helpers/text'
import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { Icon } from '~/ui/pictures/Icon'
import { useWatch } from '~/ui/useWatch'
import { pagesThatSell } from '~/wallet/public'
import css from './AiAudioCallPage.module.css'
import { aiVoiceCall, isShort } from './AiVoiceCallSession'
import { aiCallInSight } from './aiCallInSight'

/** How long the page still shows a call that has ended. */
const CLOSED_MS = 500

/** A call with an AI companion on the whole screen. The call itself goes on without the page. */
export default function AiAudioCallPage() {
  const { phase, chatState, waitsForTouch, callId, peer, elapsedSeconds, balanceReminder } =
    useWatch(aiVoiceCall)
  const { signal, pop } = usePage()
  const isOn = phase === 'accepted'
  const turn = isOn ? chatState : 'idle'
  const isPaying = useWatch(pagesThatSell).includes(signal)
  // A user who pays in another app may lose the microphone, and the call with it: the page stays until they have paid.
  const isOver = (phase === 'closed' || phase === 'none') && !isPaying
  // The back key doesn't leave a call that costs coins; only the button ends it.
  useBack(() => callId > 0)

  useEffect(() => aiCallInSight(), [])
  // biome-ignore lint/correctness/useExhaustiveDependencies: the page closes once
  useEffect(() => {
    if (!isOver) return
    const timer = setTimeout(pop, CLOSED_MS)
    return () => clearTimeout(timer)
  }, [isOver])

  const hangUp = async () => {
    if (!isOn) return
    const isSure = await showConfirmDialog('点击【确定】结束语音通话', {
      title: '是否结束语音通话',
      verticalButtons: false,
      signal,
    })
    if (isSure) await aiVoiceCall().hangUp()
  }

  return (
    <div className={css.page}>
      <Asset name="assets/images/ai/bg_ai_audio_call.webp" className={css.background} />
      {isOn && <Asset name="assets/images/ai/anim_ai_audio_calling.webp" className={css.wave} />}
      <h1 className={css.name}>{peer?.nickname}</h1>
      <p className={css.status}>
        {phase === 'calling' ? '接通中' : isOn ? formatCallDuration(elapsedSeconds) : ''}
      </p>
      <div className={css.companion}>
        {turn === 'botSpeak' && (
          <Asset name="assets/images/ai/anim_ai_bot_speaking.webp" className={css.speaking} />
        )}
        <span className={css.portrait}>
          <AvatarView url={peer?.headPic ?? ''} size={110} />
        </span>
      </div>
      {isOn && isShort(balanceReminder) && (
        <BalanceWarning
          seconds={balanceReminder.duration}
          tips={balanceReminder.tips}
          onPaid={() => aiVoiceCall().clearBalanceReminder()}
        />
      )}
      <div className={css.controls}>
        <div aria-live="polite">
          {turn === 'userSpeak' && (
            <p className={css.listening}>
              <Asset name="assets/images/ai/anim_ai_audio_call_listening.webp" width={50} height={50} />
              倾听中
            </p>
          )}
          {turn === 'botSpeak' && (
            <button
              type="button"
              className={css.interrupt}
              onClick={() => (waitsForTouch ? aiVoiceCall().hearAnswer() : aiVoiceCall().interruptAiSpeech())}
            >
              {waitsForTouch ? '点击收听' : '点击打断'}
            </button>
          )}
        </div>
        <button type="button" className={css.hangUp} aria-label="挂断" onClick={() => void hangUp()}>
          <Asset
            name="assets/images/ai/icon_ai_call_close.webp"
            width={80}
            height={80}
            fallback={<Icon name="phone" size={40} />}
          />
        </button>
        <p className={css.notice}>内容由AI生成，仅供参考</p>
      </div>
    </div>
  )
}
