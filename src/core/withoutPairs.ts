/**
 * Removes the parameters with these names from the query of a web page's address; the others stay as they are written.
 */
export function withoutPairs(address: string, names: readonly string[]): string {
  if (!URL.canParse(address)) return address
  const url = new URL(address)
  const pairs = url.search.slice(1).split('&')
  const isLeft = (pair: string) => names.every((name) => !new URLSearchParams(pair).has(name))
  url.search = pairs.filter(isLeft).join('&')
  return url.href
}
