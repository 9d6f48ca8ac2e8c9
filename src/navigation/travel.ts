/**
 * Moves the browser by some of the app's own entries. `history.go` would count the steps of web pages in
 * frames too; browsers that cannot tell them apart still count all. False when there is no such entry.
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
  // A move that another one overtakes is no failure.
  for (const end of [committed, finished]) end?.catch(() => {})
  return true
}
