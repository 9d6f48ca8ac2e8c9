/**
 * Tells the user why nothing happens, over whatever is in sight by then, with a button as the way out. It needs none of
 * the app's code, and has its styles in index.html. The returned function takes the word away.
 */
export function tellAtStart(text: string, way: string, go: () => void): () => void {
  const word = document.createElement('div')
  word.className = 'word-at-start'
  word.role = 'alert'
  const button = document.createElement('button')
  button.textContent = way
  button.onclick = go
  word.append(text, button)
  document.body.append(word)
  return () => word.remove()
}
