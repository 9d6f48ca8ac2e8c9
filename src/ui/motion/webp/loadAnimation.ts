import { normalizeCdnUrl } from '~/net/cdn'

/** The file of an animation that the service names; a copy that the browser has kept will do. */
export async function loadAnimation(url: string, signal: AbortSignal): Promise<Uint8Array> {
  const answer = await fetch(normalizeCdnUrl(url), { signal, cache: 'force-cache' })
  if (!answer.ok) throw new Error(`Animation ${url}: ${answer.status}`)
  return new Uint8Array(await answer.arrayBuffer())
}
