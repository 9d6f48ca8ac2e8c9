import type { JsBridge } from './JsBridge'

/** The word by which a page asks for the bridge. A property of this name marks windows that have it. */
export const BRIDGE = '__mirvaneStandardBridge__'

type BridgedWindow = Window & { android?: unknown; [BRIDGE]?: boolean }

/** Lets pages of the app's own origin call the app through `prompt`, which gives the answer at once. */
export function lendPrompt(page: BridgedWindow | null, bridge: JsBridge): void {
  if (!page || page[BRIDGE]) return
  const prompt = page.prompt.bind(page)
  page.prompt = (message, standard) => bridge.handlePrompt(page.origin, message) ?? prompt(message, standard)
  delete page.android
  page[BRIDGE] = true
}
