import { type KeyboardEvent, type MouseEvent, type Ref, useEffect, useRef, useState } from 'react'
import { usePage } from '~/navigation/usePage'
import { TitledPage } from '~/ui/controls/TitledPage'
import { showToast } from '~/ui/feedback/toast'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { useWatch } from '~/ui/useWatch'
import { profileApi } from '../profileApi'
import css from './VoiceSignPage.module.css'
import { VoiceSignPoint } from './VoiceSignPoint'
import { VoiceSignRecorder, type VoiceSignState } from './VoiceSignRecorder'

const DEFAULT_TITLE = '读一段吧'
const defaultPoint = VoiceSignPoint.make({
  title: DEFAULT_TITLE,
  content: '做个自我介绍、表明交友意向、唱歌、朗诵等',
})

/** The page where the user records a voice sign, which their home page plays once it has passed its review. */
export default function VoiceSignPage() {
  const { signal, pop } = usePage()
  const [recorder] = useState(() => new VoiceSignRecorder(signal))
  const state = useWatch(recorder)
  const submit = async () => {
    if (!(await recorder.submit()) || signal.aborted) return
    showToast('语音保存成功，等待审核中')
    pop(true)
  }
  const main = useRef<HTMLButtonElement>(null)
  const discard = () => {
    recorder.discard()
    // The button that was tapped goes with the recording.
    main.current?.focus()
  }
  const hasRecording = state.phase === 'recorded' || state.phase === 'playing'
  return (
    <TitledPage title="语音签名">
      <main className={css.column}>
        <h2 className={css.title}>录制一段声音</h2>
        <p className={css.hint}>做个自我介绍、表明交友意向、唱歌、朗诵等，最多30秒</p>
        <WordsToRead page={signal} />
      </main>
      <footer className={css.desk}>
        <p className={css.seconds}>{state.phase !== 'idle' && `${state.seconds}S`}</p>
        <div className={css.buttons}>
          {hasRecording && (
            <SmallButton icon="cancel" disabled={state.submitting} onTap={discard}>
              撤销
            </SmallButton>
          )}
          <MainButton ref={main} recorder={recorder} phase={state.phase} />
          {hasRecording && (
            <SmallButton icon="apply" disabled={state.submitting} onTap={() => void submit()}>
              {state.submitting ? '提交中' : '提交'}
            </SmallButton>
          )}
        </div>
        <p className={css.hint}>{looks[state.phase].hint}</p>
      </footer>
    </TitledPage>
  )
}

/** A card with something to read aloud, for those who don't know what to say. */
function WordsToRead({ page }: { page: AbortSignal }) {
  const [points, setPoints] = useState<readonly VoiceSignPoint[]>([])
  const [shown, setShown] = useState<VoiceSignPoint | undefined>()
  useEffect(() => {
    profileApi.requestVoiceSignPoints({}, { signal: page }).then(
      ({ points }) => {
        if (!points || page.aborted) return
        setPoints(points)
        setShown(points[0])
      },
      () => {
        if (page.aborted) return
        setPoints([defaultPoint])
        setShown(defaultPoint)
      },
    )
  }, [page])
  return (
    <section className={css.card}>
      <header className={css.cardHeader}>
        <h3>{shown?.title ?? DEFAULT_TITLE}</h3>
        <button
          type="button"
          className={css.another}
          onClick={() => setShown((now) => points[Date.now() % points.length] ?? now)}
        >
          <Asset
            name="assets/images/mine/icon_change_01.png"
            width={16}
            fallback={<Icon name="refresh" size={16} />}
          />
          换一个
        </button>
      </header>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it */}
      <p className={css.words} tabIndex={0}>
        {shown?.content}
      </p>
    </section>
  )
}

const looks: Record<VoiceSignState['phase'], { icon: string; hint: string }> = {
  idle: { icon: 'icon_record_voice', hint: '长按录制' },
  starting: { icon: 'icon_voice_doing', hint: '录制中...' },
  recording: { icon: 'icon_voice_doing', hint: '录制中...' },
  stopping: { icon: 'icon_voice_doing', hint: '录制中...' },
  recorded: { icon: 'icon_record_play', hint: '点按播放' },
  playing: { icon: 'icon_voice_doing', hint: '播放中...' },
}

interface MainButtonProps {
  ref: Ref<HTMLButtonElement>
  recorder: VoiceSignRecorder
  phase: VoiceSignState['phase']
}

/**
 * The main button: records as long as it is held; afterwards a tap plays the recording. With a screen reader, whose
 * double tap can't be held, one tap starts to record and another ends it.
 */
function MainButton({ ref, recorder, phase }: MainButtonProps) {
  const { icon, hint } = looks[phase]
  const isKeyHeld = useRef(false)
  /** Whether the last press of a finger has recorded. The click at its end must then not play the recording. */
  const hasRecorded = useRef(false)
  const [isByTap, setByTap] = useState(false)
  const press = () => {
    if (phase === 'idle') setByTap(false)
    void recorder.press()
  }
  const release = () => void recorder.release()

  const pressKey = (event: KeyboardEvent) => {
    if (!isTalkKey(event) || !(isKeyHeld.current || phase === 'idle')) return
    // Without this the browser would answer the key too, with a click.
    event.preventDefault()
    if (event.repeat) return
    isKeyHeld.current = true
    press()
  }
  const liftKey = (event: KeyboardEvent) => {
    if (!isTalkKey(event) || !isKeyHeld.current) return
    event.preventDefault()
    isKeyHeld.current = false
    release()
  }
  const click = ({ detail }: MouseEvent) => {
    const endsPress = detail > 0 && hasRecorded.current
    hasRecorded.current = false
    if (endsPress) return
    if (phase === 'recorded') return void recorder.play()
    if (detail > 0) return
    setByTap(true)
    void recorder.tap()
  }
  return (
    <button
      ref={ref}
      type="button"
      className={css.main}
      aria-label={phase === 'recording' && isByTap ? '再点一下 结束录制' : hint}
      data-recording={phase === 'recording'}
      onPointerDown={({ currentTarget, pointerId }) => {
        currentTarget.setPointerCapture(pointerId)
        hasRecorded.current = phase === 'idle'
        press()
      }}
      onPointerUp={release}
      onPointerCancel={release}
      onKeyDown={pressKey}
      onKeyUp={liftKey}
      onBlur={() => {
        isKeyHeld.current = false
        // The question for the microphone takes the focus, and gives it back.
        if (!(isByTap && phase === 'starting')) release()
      }}
      onContextMenu={(event) => event.preventDefault()}
      onClick={click}
    >
      <Asset
        name={`assets/images/mine/${icon}.png`}
        width={70}
        height={70}
        fallback={<Icon name="microphone" />}
      />
    </button>
  )
}

const isTalkKey = ({ key }: KeyboardEvent) => key === ' ' || key === 'Enter'

interface SmallButtonProps {
  icon: 'cancel' | 'apply'
  disabled: boolean
  onTap: () => void
  children: string
}

function SmallButton({ icon, disabled, onTap, children }: SmallButtonProps) {
  return (
    <button
      type="button"
      className={css.small}
      aria-disabled={disabled}
      onClick={disabled ? undefined : onTap}
    >
      <Asset
        name={`assets/images/mine/icon_record_${icon}.png`}
        width={50}
        height={50}
        fallback={<Icon name={icon === 'apply' ? 'check' : 'close'} size={50} />}
      />
      {children}
    </button>
  )
}
