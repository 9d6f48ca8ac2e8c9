import { type PointerEvent, useEffect, useRef, useState } from 'react'
import { openLayer } from '~/ui/layers'
import { useWatch } from '~/ui/useWatch'
import type { VoiceRecording } from './Microphone'
import { PressToTalk, type VoiceRecordPhase } from './PressToTalk'
import css from './PressToTalkButton.module.css'
import { VoiceRecordOverlay } from './VoiceRecordOverlay'

/** A tap is no press: nothing is recorded before this. */
const HOLD_MS = 150

const labels: Record<VoiceRecordPhase, string> = {
  idle: '按住 说话',
  recording: '松开 发送',
  canceling: '松开 取消',
}

/** Held, it records a voice message; lifted above it, the finger throws the recording away. */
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
  const isRecording = phase !== 'idle'

  useEffect(() => () => clearTimeout(hold.current), [])
  useEffect(() => {
    if (!isRecording) return
    const overlay = openLayer(() => <VoiceRecordOverlay phase={talk.phase} level={talk.recorder.level} />, {
      onBack: () => talk.cancel(),
    })
    return overlay.close
  }, [isRecording, talk])

  const end = (run: () => unknown) => () => {
    clearTimeout(hold.current)
    run()
  }
  return (
    <button
      type="button"
      className={css.button}
      data-phase={phase}
      onPointerDown={(event: PointerEvent<HTMLButtonElement>) => {
        if (event.button !== 0 || !event.isPrimary) return
        event.currentTarget.setPointerCapture(event.pointerId)
        clearTimeout(hold.current)
        hold.current = window.setTimeout(() => void talk.press(), HOLD_MS)
      }}
      onPointerMove={(event) => talk.move(event.clientY - event.currentTarget.getBoundingClientRect().top)}
      onPointerUp={end(() => talk.release())}
      // The system has taken the finger: a call, a gesture, another app.
      onPointerCancel={end(() => talk.cancel())}
      onContextMenu={(event) => event.preventDefault()}
    >
      {labels[phase]}
    </button>
  )
}
