import { normalizeCdnUrl } from '~/net/cdn'

/** Loads the file of an animation that the service names; a copy in the browser's cache will do. */
export async function loadAnimation(url: string, signal: AbortSignal): Promise<Uint8Array> {
  const answer = await fetch(normalizeCdnUrl(url), { signal, cache: 'force-cache' })
  if (!answer.ok) throw new Error(`Animation ${url}: ${answer.status}`)
  return new Uint8Array(await answer.arrayBuffer())
}
