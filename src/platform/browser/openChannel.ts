/**
 * Opens a channel to the browser's other windows of this app; null where storage is forbidden, since Firefox forbids
 * channels there too.
 */
export function openChannel(name: string): BroadcastChannel | null {
  try {
    return new BroadcastChannel(name)
  } catch {
    return null
  }
}
