import { callEvents, type NetCallHangUpBean } from '~/call/callEvents'
import { myUserId } from '~/im/userIds'
import type { CallEndReason } from './callEnds'

/** News of a call from the service: it was accepted, or it has ended. Some ends come with the bill. */
export type CallNews = 'accepted' | { readonly end: CallEndReason; readonly told?: NetCallHangUpBean }

export function hearCallNews(hear: (callId: number, news: CallNews) => void, signal: AbortSignal): void {
  const ends =
    (end: CallEndReason) =>
    ({ callId }: { callId: number }) =>
      hear(callId, { end })
  callEvents.listen(
    {
      NetCallAccept: ({ callId }) => hear(callId, 'accepted'),
      NetCallCancel: ends('remoteCancel'),
      NetCallRefuse: ends('remoteRefuse'),
      NetCallBusy: ends('remoteBusy'),
      // The service also sends this event when the user has hung up.
      NetCallHangUp: (told) =>
        told.hangUpId !== myUserId() && hear(told.callId, { end: 'remoteHangUp', told }),
      NetCallDisconnect: (told) => hear(told.callId, { end: 'serverDisconnect', told }),
    },
    { signal },
  )
}
