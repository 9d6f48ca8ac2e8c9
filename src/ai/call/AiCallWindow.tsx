import { openAiAudioCall } from '~/ai/public'
import { CallWindow, VoiceInWindow } from '~/call/floating/CallWindow'
import { useWatch } from '~/ui/useWatch'
import { aiVoiceCall } from './AiVoiceCallSession'

/** The small window that shows a call with a companion while the call's page is out of sight. */
export function AiCallWindow() {
  const peer = useWatch(aiVoiceCall, (call) => call.peer)
  return (
    <CallWindow onOpen={openAiAudioCall}>
      <VoiceInWindow headPic={peer?.headPic ?? ''} />
    </CallWindow>
  )
}
