import { createElement } from 'react'
import { showWhileCovered } from '~/call/floating/showWhileCovered'
import { perUser } from '~/core/userScope'
import { AiCallWindow } from './AiCallWindow'
import { aiVoiceCall, isShort } from './AiVoiceCallSession'

/** Keeps the user's call with a companion in sight while another page lies over its own. */
export const aiCallInSight = perUser((login) => {
  const call = aiVoiceCall()
  const look = showWhileCovered({
    page: '/ai-audio-call',
    isOn: () => call.state.phase === 'accepted',
    secondsLeft: () => (isShort(call.state.balanceReminder) ? call.state.balanceReminder.duration : 0),
    draw: () => createElement(AiCallWindow),
    hangUp: () => void call.hangUp(),
    signal: login,
  })
  call.subscribe(look, { signal: login })
})
