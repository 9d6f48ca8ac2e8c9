import { CallPicture } from '~/call/page/CallPicture'
import { usePeer } from '~/call/page/usePeer'
import { openPhoneCall } from '~/call/public'
import { callProvider } from '~/call/state/CallProvider'
import { useWatch } from '~/ui/useWatch'
import { CallWindow, VoiceInWindow } from './CallWindow'

const VIDEO = { width: 90, height: 160 }

/** The small window of a call with another person. */
export function CallFloatWindow() {
  const isVideo = useWatch(callProvider, (call) => call.isVideo)
  const { headPic } = usePeer()
  return (
    <CallWindow {...(isVideo && VIDEO)} onOpen={openPhoneCall}>
      {isVideo ? <CallPicture side="remote" /> : <VoiceInWindow headPic={headPic} />}
    </CallWindow>
  )
}
