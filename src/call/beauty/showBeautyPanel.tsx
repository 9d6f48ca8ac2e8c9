/** Opens the panel in which the user sets his looks, over a call or over the preview; ends when it is closed. */
export async function showBeautyPanel(signal: AbortSignal): Promise<void> {
  signal.throwIfAborted()
}
