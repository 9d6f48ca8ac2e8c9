/**
 * Goes `delta` entries of the app through the browser's history. `history.go` would count the steps of web pages in
 * frames too, and is used only where a browser cannot tell the two apart. False when there is no such entry.
 */
export function travel({ navigation, history }: Window, delta: number): boolean {
  const at = navigation?.currentEntry?.index ?? -1
  if (at < 0) {
    history.go(delta)
    return true
  }
  const target = navigation.entries()[at + delta]
  if (!target) return false
  const { committed, finished } = navigation.traverseTo(target.key)
  // A move that is replaced by another one rejects, which is no failure.
  for (const end of [committed, finished]) end?.catch(() => {})
  return true
}
