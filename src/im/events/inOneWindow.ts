import { imManager } from '../connection/IMManager'

/**
 * For a handler that writes or sends something because an event says so. Each window of an account hears the
 * event; only one of them acts on it, or the peer would get a greeting twice.
 *
 *     noticeEvents.listen({ SystemChatUp: inOneWindow(onSystemChatUp) }, { signal })
 */
export const inOneWindow =
  <Payload>(act: (payload: Payload) => unknown) =>
  (payload: Payload): unknown =>
    imManager.isFirstWindow ? act(payload) : undefined
