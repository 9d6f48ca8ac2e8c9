/** Whether an error of the browser means that a file or a piece of the app could not be loaded. */
export function isFetchFailure(error: unknown): boolean {
  if (!(error instanceof Error)) return false
  const { name, message } = error
  // The second message comes from the code with which the build loads styles.
  return (
    (name === 'TypeError' && /fetch|load failed|import/i.test(message)) ||
    message.startsWith('Unable to preload CSS')
  )
}
