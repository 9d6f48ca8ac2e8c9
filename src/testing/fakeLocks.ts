/**
 * Makes the locks of a browser, for windows that a test opens. Requests for the same name get the lock one after the
 * other.
 */
export function fakeLocks() {
  const queues = new Map<string, Promise<unknown>>()
  const held = new Set<{ name: string }>()
  return {
    request(name: string, { signal }: { signal?: AbortSignal }, work: () => unknown): Promise<void> {
      const turn = (queues.get(name) ?? Promise.resolve()).then(async () => {
        signal?.throwIfAborted()
        const lock = { name }
        held.add(lock)
        await work()
        held.delete(lock)
      })
      queues.set(
        name,
        turn.catch(() => {}),
      )
      return turn
    },
    query: async () => ({ held: [...held] }),
  }
}
