import { useEffect, useState } from 'react'
import { moments } from '~/core/moments'

/**
 * The most pixels of a picture that is drawn, ten times as many as the app's own have. A file of some kilobytes can
 * hold a picture that takes a phone all its memory, so nothing is drawn before its size is known.
 */
const MOST_PIXELS = 25_000_000

export const isDrawable = ({ naturalWidth, naturalHeight }: HTMLImageElement): boolean =>
  naturalWidth * naturalHeight <= MOST_PIXELS

const loaded = new Set<string>()

/**
 * The address of a picture once it is loaded and its size was checked; null before. CSS, which draws these pictures,
 * cannot check anything itself.
 */
export function useLoadedPicture(url: string): string | null {
  const [, setCount] = useState(0)
  useEffect(() => {
    if (!url || loaded.has(url)) return
    const picture = new Image()
    picture.onload = () => {
      if (!isDrawable(picture)) return
      loaded.add(url)
      setCount((count) => count + 1)
    }
    const load = () => {
      picture.src = url
    }
    load()
    const stop = moments.networkBack.add(load)
    return () => {
      picture.onload = null
      stop()
    }
  }, [url])
  return loaded.has(url) ? url : null
}
