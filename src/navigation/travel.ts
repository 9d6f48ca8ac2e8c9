/**
 * Moves the browser by some of the app's own entries. `history.go` would count the steps of web pages in
 * frames too; browsers that cannot tell them apart still count all.
 */
export function travel({ navigation, history }: Window, delta: number): void {
  const at = navigation?.currentEntry?.index ?? Number.NaN
  const target = navigation?.entries()[at + delta]
  if (target) {
    const { committed, finished } = navigation.traverseTo(target.key)
    // A move that another one overtakes is no failure.
    for (const end of [committed, finished]) end?.catch(() => {})
  } else history.go(delta)
}
