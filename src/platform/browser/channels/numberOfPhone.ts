const PATIENCE_MS = 15_000

/**
 * The masked number of this phone, which only the local service knows; "" without it. A real service may answer any
 * path with some page, so only a number proves that the phone's other apps are there.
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
