/**
 * Tells the user why nothing happens, over whatever he sees by then, and offers a way out. It needs nothing but the
 * page itself, whose styles it has in index.html. The returned function takes the word away.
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
