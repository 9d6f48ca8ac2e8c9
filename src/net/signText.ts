export type CommonParameters = Readonly<Record<string, string | readonly string[] | null>>

/** Writes the parameters in the order of their names: `a=R&h=1700000000000&s=…`. */
export function signText(parameters: CommonParameters): string {
  const items: string[] = []
  for (const name of Object.keys(parameters).sort()) {
    const value = parameters[name] ?? null
    if (value === null) continue
    const values = typeof value === 'string' ? [value] : value
    items.push(values.map((one) => `${name}=${escape(one)}`).join(','))
  }
  return items.join('&')
}

const escapes: Readonly<Record<string, string>> = {
  '!': '%21',
  "'": '%27',
  '(': '%28',
  ')': '%29',
  '~': '%7E',
}
function escape(text: string): string {
  return encodeURIComponent(text.toWellFormed()).replace(/[!'()~]/g, (sign) => escapes[sign] as string)
}
