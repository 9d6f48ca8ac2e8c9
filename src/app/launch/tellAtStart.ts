/**
 * Tells the user why nothing happens, over whatever is in sight, with a button as the way out. This needs none of the
 * app's code, and its styles are in index.html. Returns a function that removes the text.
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
