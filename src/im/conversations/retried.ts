/** Reads up to three times, until there is an answer. */
export async function retried<T>(read: () => Promise<T | null>, tries = 3): Promise<T | null> {
  return (await read()) ?? (tries > 1 ? retried(read, tries - 1) : null)
}
