const PATIENCE_MS = 15_000

/**
 * The masked number of this phone. Only the local service knows it, below its web address; empty without it. Others
 * may answer any path with a page of theirs, so nothing but a number proves that the phone's other apps are there.
 */
export async function numberOfPhone(web: string): Promise<string> {
  try {
    const answer = await fetch(new URL('phone.json', web), { signal: AbortSignal.timeout(PATIENCE_MS) })
    const { phone } = (await answer.json()) as { phone: unknown }
    return typeof phone === 'string' && /^\d{3}\*{4}\d{4}$/.test(phone) ? phone : ''
  } catch {
    return ''
  }
}
