/** Whether the browser says that a file, or a piece of the app, did not get through. */
export function isFetchFailure(error: unknown): boolean {
  if (!(error instanceof Error)) return false
  const { name, message } = error
  // The second comes from the code with which the build fetches styles.
  return (
    (name === 'TypeError' && /fetch|load failed|import/i.test(message)) ||
    message.startsWith('Unable to preload CSS')
  )
}
