import type { JsBridge } from './JsBridge'

/** The word by which a page asks for the bridge, and the mark that a page has it. */
export const BRIDGE = '__mirvaneStandardBridge__'

type BridgedWindow = Window & { android?: unknown; [BRIDGE]?: boolean }

/** Pages of the app's own origin may ask by `prompt` and have the answer at once. */
export function lendPrompt(page: BridgedWindow | null, bridge: JsBridge): void {
  if (!page || page[BRIDGE]) return
  const prompt = page.prompt.bind(page)
  page.prompt = (message, standard) => bridge.handlePrompt(page.origin, message) ?? prompt(message, standard)
  delete page.android
  page[BRIDGE] = true
}
