import { useEffect, useState } from 'react'
import { moments } from '~/core/moments'
import { isDrawable } from './isDrawable'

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
