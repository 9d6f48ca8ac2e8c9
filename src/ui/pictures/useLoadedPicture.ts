import { useEffect, useState } from 'react'
import { moments } from '~/core/moments'
import { PAUSES_MS } from './AskAgain'
import { isDrawable } from './isDrawable'

const loaded = new Set<string>()

/**
 * The address of a picture once it is loaded and its size was checked; null before. CSS, which draws these pictures,
 * cannot check anything itself.
 */
export function useLoadedPicture(url: string): string | null {
  const [, setCount] = useState(0)
  // What was true when the view was drawn counts: another view may have loaded the picture since.
  const isLoaded = loaded.has(url)
  useEffect(() => {
    if (!url || isLoaded) return
    const picture = new Image()
    picture.onload = () => {
      if (!isDrawable(picture)) return
      loaded.add(url)
      setCount((count) => count + 1)
    }
    let tries = 0
    let timer: ReturnType<typeof setTimeout> | undefined
    const load = () => {
      clearTimeout(timer)
      picture.src = url
    }
    picture.onerror = () => {
      const pause = PAUSES_MS[tries++]
      if (pause !== undefined) timer = setTimeout(load, pause)
    }
    load()
    const stop = moments.networkBack.add(load)
    return () => {
      picture.onload = picture.onerror = null
      clearTimeout(timer)
      stop()
    }
  }, [url, isLoaded])
  return isLoaded ? url : null
}
