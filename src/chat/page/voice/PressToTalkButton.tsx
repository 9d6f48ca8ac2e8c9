import { type KeyboardEvent, type MouseEvent, type PointerEvent, useEffect, useRef, useState } from 'react'
import { openLayer } from '~/ui/layers'
import { useWatch } from '~/ui/useWatch'
import type { VoiceRecording } from './Microphone'
import { PressToTalk, type VoiceRecordPhase } from './PressToTalk'
import css from './PressToTalkButton.module.css'
import { VoiceRecordOverlay } from './VoiceRecordOverlay'

/** The time that a finger must stay on the button before the recording starts. A short tap records nothing. */
const HOLD_MS = 150

const labels: Record<VoiceRecordPhase, string> = {
  idle: '按住 说话',
  recording: '松开 发送',
  canceling: '松开 取消',
}

/** The ways to begin a recording. "tap" is the double tap of a screen reader, which can't be held. */
type Way = 'finger' | 'key' | 'tap'

/**
 * The button that records a voice message while it is held. A finger that is lifted above the button throws the
 * recording away. A key can be held as well; with a screen reader one tap starts and another sends.
 */
export function PressToTalkButton({ onRecorded }: { onRecorded: (recording: VoiceRecording) => void }) {
  const latest = useRef(onRecorded)
  latest.current = onRecorded
  const [talk, setTalk] = useState<PressToTalk | null>(null)
  useEffect(() => {
    const made = new PressToTalk((recording) => latest.current(recording))
    setTalk(made)
    return () => made.dispose()
  }, [])
  return talk && <TalkButton talk={talk} />
}

function TalkButton({ talk }: { talk: PressToTalk }) {
  const phase = useWatch(talk.phase)
  const hold = useRef(0)
  const isKeyHeld = useRef(false)
  const [way, setWay] = useState<Way>('finger')
  const isRecording = phase !== 'idle'

  useEffect(() => () => clearTimeout(hold.current), [])
  useEffect(() => {
    if (!isRecording) return
    const { phase, recorder } = talk
    const overlay = openLayer(
      () => <VoiceRecordOverlay phase={phase} level={recorder.level} isByFinger={way === 'finger'} />,
      { onBack: () => talk.cancel() },
    )
    return overlay.close
  }, [isRecording, talk, way])

  const begin = (next: Way) => {
    // A recording that a tap has begun goes on; lifting the finger will send it.
    if (isRecording) return
    setWay(next)
    clearTimeout(hold.current)
    hold.current = window.setTimeout(() => void talk.press(), HOLD_MS)
  }
  const end = (run: () => unknown) => () => {
    clearTimeout(hold.current)
    isKeyHeld.current = false
    run()
  }
  const release = end(() => talk.release())
  const cancel = end(() => talk.cancel())

  const pressKey = (event: KeyboardEvent) => {
    if (event.key === 'Escape' && isKeyHeld.current) cancel()
    else if (!isTalkKey(event)) return
    else if (!event.repeat) {
      begin('key')
      isKeyHeld.current = true
    }
    // Without this the browser would answer the key too, with a click or by leaving the chat.
    event.preventDefault()
  }
  const liftKey = (event: KeyboardEvent) => {
    if (!isTalkKey(event)) return
    event.preventDefault()
    if (isKeyHeld.current) release()
  }
  const click = ({ detail }: MouseEvent) => {
    // This click only ends a press of the finger.
    if (detail > 0) return
    setWay('tap')
    void talk.tap()
  }
  return (
    <button
      type="button"
      className={css.button}
      data-phase={phase}
      onPointerDown={(event: PointerEvent<HTMLButtonElement>) => {
        if (event.button !== 0 || !event.isPrimary) return
        event.currentTarget.setPointerCapture(event.pointerId)
        begin('finger')
      }}
      onPointerMove={(event) => talk.move(event.clientY - event.currentTarget.getBoundingClientRect().top)}
      onPointerUp={release}
      // The system takes the finger away for a call, a gesture or another app.
      onPointerCancel={cancel}
      onKeyDown={pressKey}
      onKeyUp={liftKey}
      onClick={click}
      onBlur={() => way !== 'finger' && cancel()}
      onContextMenu={(event) => event.preventDefault()}
    >
      {phase === 'recording' && way === 'tap' ? '再点一下 发送' : labels[phase]}
    </button>
  )
}

const isTalkKey = ({ key }: KeyboardEvent) => key === ' ' || key === 'Enter'
