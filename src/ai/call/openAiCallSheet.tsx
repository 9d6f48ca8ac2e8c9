import { useEffect, useState } from 'react'
import type { NetCallPrice } from '~/call/models/NetCallPriceInfo'
import { followOption } from '~/call/placing/followOption'
import { isFreeToCall } from '~/call/placing/isFreeToCall'
import { PriceSheet, Prices } from '~/call/sheets/PriceSheet'
import { moments } from '~/core/moments'
import { userScope } from '~/core/userScope'
import { pageStack } from '~/navigation/navigation'
import { fetchAhead } from '~/navigation/pages'
import { openSheet } from '~/ui/dialogs/openDialog'
import { FailureText } from '~/ui/feedback/FailureText'
import { showToast } from '~/ui/feedback/toast'
import { guardedHere } from '~/ui/guardedHere'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { useMoments } from '~/ui/useMoments'
import { useWatch } from '~/ui/useWatch'
import { AiCallEntry } from './AiCallEntry'
import css from './AiCallSheet.module.css'
import { aiVoiceCall } from './AiVoiceCallSession'

/** Whether the user may begin a call. A second tap does nothing until that is known. */
const mayCall = guardedHere(isFreeToCall)

/** Shows what a call with a companion costs, and does what the user chooses, such as calling. */
export async function openAiCallSheet(robotId: number): Promise<void> {
  const { signal } = pageStack.top ?? userScope
  if (!(await mayCall()) || signal.aborted) return
  fetchAhead('/ai-audio-call')
  const option = await openSheet<NetCallPrice>(
    (close, closed) => <AiCallSheet robotId={robotId} onChoose={close} closed={closed} />,
    { label: '通话价格', signal },
  )
  if (!option || signal.aborted) return
  const call = () => {
    if (option.touchType === 'VoiceCall') return aiVoiceCall().startVoiceCall(robotId, signal)
    if (option.touchType === 'VideoCall') showToast('暂不可发起通话')
  }
  await followOption(option, robotId, { call, signal })
}

interface Props {
  robotId: number
  onChoose: (option: NetCallPrice) => void
  closed: AbortSignal
}

function AiCallSheet({ robotId, onChoose, closed }: Props) {
  const [entry] = useState(() => new AiCallEntry(robotId, closed))
  const { phase, data: info, error } = useWatch(entry)
  useEffect(() => void entry.refresh(), [entry])
  useMoments([moments.userBack], () => entry.load())
  return (
    <PriceSheet headImage={info?.robotHeadPic ?? ''}>
      {info ? (
        <Prices
          options={info.priceList}
          warning="语言通话内容由AI生成，仅供参考"
          onChoose={onChoose}
          closed={closed}
        />
      ) : (
        <div className={css.state}>
          {phase === 'error' ? (
            <>
              <p>
                <FailureText error={error} otherwise="加载失败" />
              </p>
              <button type="button" onClick={() => void entry.refresh()}>
                点击重试
              </button>
            </>
          ) : (
            <LoadingSpinner />
          )}
        </div>
      )}
    </PriceSheet>
  )
}
