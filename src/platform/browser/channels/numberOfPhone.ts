/** The masked number of this phone, which only the local service knows; empty without it. */
export async function numberOfPhone(): Promise<string> {
  try {
    const { phone } = (await (await fetch(new URL('/web/phone.json', location.origin))).json()) as {
      phone: unknown
    }
    return typeof phone === 'string' ? phone : ''
  } catch {
    return ''
  }
}
