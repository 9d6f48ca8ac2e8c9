import { useEffect, useState } from 'react'
import { Value } from '~/core/Notifier'
import { takeSound } from '~/core/takeSound'
import { createAudioPlayer } from '~/media/voice/createAudioPlayer'
import { normalizeCdnUrl } from '~/net/cdn'
import type { AudioPlayer } from '~/platform/Platform'
import { type CloseDialog, openSheet } from '~/ui/dialogs/openDialog'
import { showToast } from '~/ui/feedback/toast'
import { Asset } from '~/ui/pictures/Asset'
import { useActive } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import type { AiVoiceOption } from '../models/AiHallRobot'
import css from './pickVoice.module.css'

/** Plays samples of voices, one at a time. The state is the id of the voice that is heard; "" in silence. */
class VoiceDemos extends Value<string> {
  #player: AudioPlayer | null = null
  readonly silence = () => {
    this.#player?.stop()
    // A player that hasn't sounded yet says nothing of its stop.
    this.set('')
  }

  constructor() {
    super('')
  }

  async toggle({ voiceId, demoFileUrl }: AiVoiceOption): Promise<void> {
    const url = normalizeCdnUrl(demoFileUrl)
    if (url === '') return
    if (this.state === voiceId) return this.silence()
    if (!takeSound(this.silence)) return
    this.#player ??= this.#create()
    this.#player.stop()
    this.set(voiceId)
    await this.#player.play(url).catch(() => {
      this.set('')
      showToast('播放失败，请稍后重试')
    })
  }

  #create(): AudioPlayer {
    const player = createAudioPlayer()
    player.onState((state) => {
      if (state === 'stopped' || state === 'completed') this.set('')
    })
    return player
  }

  dispose(): void {
    this.#player?.dispose()
    this.#player = null
  }
}

/** Lets the user listen to voices and choose one. Gives undefined when the user chooses none. */
export async function pickVoice(
  voices: readonly AiVoiceOption[],
  chosenId: string,
  signal: AbortSignal,
): Promise<AiVoiceOption | undefined> {
  if (voices.length === 0) return void showToast('暂无可选音色')
  const demos = new VoiceDemos()
  const voice = await openSheet<AiVoiceOption>(
    (close) => <VoiceSheet voices={voices} chosenId={chosenId} demos={demos} close={close} />,
    { label: '选择音色', signal },
  )
  demos.dispose()
  return voice
}

interface Props {
  voices: readonly AiVoiceOption[]
  chosenId: string
  demos: VoiceDemos
  close: CloseDialog<AiVoiceOption>
}

function VoiceSheet({ voices, chosenId, demos, close }: Props) {
  const [chosen, choose] = useState(chosenId)
  const playing = useWatch(demos)
  const active = useActive()
  useEffect(() => {
    if (!active) demos.silence()
  }, [demos, active])
  return (
    <div className={css.sheet}>
      <header className={css.header}>
        <button type="button" onClick={() => close()}>
          取消
        </button>
        <h2>选择音色</h2>
        <button
          type="button"
          className={css.confirm}
          onClick={() => close(voices.find(({ voiceId }) => voiceId === chosen))}
        >
          确定
        </button>
      </header>
      <ul className={css.voices} data-scroller>
        {voices.map((voice) => {
          const { voiceId, voiceName } = voice
          const [isChosen, isPlaying] = [voiceId === chosen, voiceId === playing]
          return (
            <li key={voiceId} className={css.row}>
              <button
                type="button"
                className={css.voice}
                aria-pressed={isChosen}
                onClick={() => choose(voiceId)}
              >
                <Asset
                  name={`assets/images/ai/${isChosen ? 'ic_ai_circle_choose' : 'ic_ai_circle_no'}.webp`}
                  width={18}
                  height={18}
                />
                <span>{voiceName}</span>
              </button>
              <button
                type="button"
                className={css.play}
                aria-label={`${isPlaying ? '停止' : '试听'}${voiceName}`}
                onClick={() => {
                  choose(voiceId)
                  void demos.toggle(voice)
                }}
              >
                <Asset
                  name={`assets/images/ai/${isPlaying ? 'ic_ai_voice_play.webp' : 'ic_ai_sound_item_stop.png'}`}
                  width={20}
                  height={20}
                />
              </button>
            </li>
          )
        })}
      </ul>
    </div>
  )
}
