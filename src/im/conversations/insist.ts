/** Reads again when no answer came. */
export const insist = async <T>(read: () => Promise<T | null>, tries = 3): Promise<T | null> =>
  (await read()) ?? (tries > 1 ? insist(read, tries - 1) : null)
