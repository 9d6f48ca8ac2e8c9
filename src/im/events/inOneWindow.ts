import { imManager } from '../connection/IMManager'

/**
 * Makes a handler of an event run in one of the account's windows. All windows hear the event; if each sent a
 * greeting, the peer would get it twice.
 *
 *     noticeEvents.listen({ SystemChatUp: inOneWindow(onSystemChatUp) }, { signal })
 */
export const inOneWindow =
  <Payload>(act: (payload: Payload) => unknown) =>
  (payload: Payload): unknown =>
    imManager.isFirstWindow ? act(payload) : undefined
