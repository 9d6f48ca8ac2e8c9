import { otherParty } from '~/call/models/userOfCall'
import { callProvider } from '~/call/state/CallProvider'
import type { CallProviderState } from '~/call/state/CallProviderState'
import { isMaleGender } from '~/core/gender'
import { useWatch } from '~/ui/useWatch'

/** The other party, from the call's description and from what the chat knows of them. */
function peerOf({ callInfo, userType, peerUser }: CallProviderState) {
  const party = callInfo && otherParty(callInfo, userType)
  const sex = peerUser?.sex ?? ''
  return {
    userId: peerUser?.userId ?? 0,
    name: party?.nickname || (peerUser?.nickname ?? ''),
    headPic: party?.headPic || (peerUser?.headPic ?? ''),
    backPic: party?.backPic ?? '',
    sex: sex && (isMaleGender(sex) ? 'male' : 'female'),
    /** Whether the other party has proved their name; without that no picture is sent. */
    isReal: party?.realUser !== false,
  }
}

export const usePeer = () => useWatch(callProvider, peerOf)
