/** Reads until there is an answer, but `tries` times at most. */
export async function retried<T>(read: () => Promise<T | null>, tries = 3): Promise<T | null> {
  return (await read()) ?? (tries > 1 ? retried(read, tries - 1) : null)
}
