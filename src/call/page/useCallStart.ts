import { useEffect } from 'react'
import { ensureCallPermissions } from '~/call/placing/ensureCallPermissions'
import { playRingtone } from '~/call/playTones'
import { agoraService } from '~/call/rtc/AgoraService'
import { callProvider } from '~/call/state/CallProvider'
import { usePage } from '~/navigation/usePage'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'

/**
 * Answers an incoming call once its page is shown. Gives a function that answers again after a failure, and whether an
 * answer is on its way.
 */
export function useCallStart(): [answer: () => Promise<void>, isAnswering: boolean] {
  const { signal, pop } = usePage()
  const rings = useWatch(callProvider, ({ phase }) => phase === 'calling')
  const [answer, isAnswering] = useGuarded(async () => {
    const call = callProvider()
    if (!(await ensureCallPermissions(call.state.isVideo, signal)) || signal.aborted) return
    if (!(await call.acceptCall()) && call.state.phase === 'waiting') showToast(call.state.error ?? '')
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each page
  useEffect(() => {
    const call = callProvider()
    const { phase, endInfo, isVideo } = call.state
    Object.assign(agoraService.hooks, {
      onJoined: () => log(`PhoneCallPage: Agora加入频道成功${isVideo ? '，设置本地视频' : ''}`),
      onError: (text: string) => log(`PhoneCallPage: Agora错误: ${text}`),
    })
    if (phase === 'waiting') void answer()
    else if (phase !== 'calling' && phase !== 'accepted') {
      // The call has ended before the page was open.
      log('PhoneCallPage: callInfo 为空，异常退出')
      if (endInfo?.message) showToast(endInfo.message)
      pop()
    }
  }, [])

  useEffect(() => {
    if (!rings) return
    const answered = new AbortController()
    void playRingtone(answered.signal)
    return () => answered.abort()
  }, [rings])

  return [async () => void (await answer()), isAnswering]
}
