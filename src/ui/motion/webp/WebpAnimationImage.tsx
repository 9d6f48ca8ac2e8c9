import { type CSSProperties, useEffect, useRef, useState } from 'react'
import { log } from '~/platform/log'
import { loadDrawable } from '../../pictures/loadPicture'
import { canDecode, drawWebp, showWebp } from './playWebp'

interface Props {
  /** The whole file. Another array begins anew, even with the same content. */
  bytes: Uint8Array
  /** The number of rounds; 0 is for ever. */
  loopCount?: number
  onFinished?: () => void
  onError?: () => void
  width?: number | string
  height?: number | string
  fit?: CSSProperties['objectFit']
  className?: string
}

/** Plays an animated WebP and tells when it is over. */
export function WebpAnimationImage({ bytes, loopCount = 0, fit = 'contain', ...props }: Props) {
  const [onCanvas] = useState(canDecode)
  const canvas = useRef<HTMLCanvasElement>(null)
  const picture = useRef<HTMLImageElement>(null)
  const ends = useRef(props)
  ends.current = props

  useEffect(() => {
    const life = new AbortController()
    const { signal } = life
    const play = async () => {
      try {
        await refuseHuge(bytes)
        signal.throwIfAborted()
        if (canvas.current) await drawWebp(canvas.current, { bytes, loopCount, signal })
        else if (picture.current) await showWebp(picture.current, { bytes, loopCount, signal })
        if (!signal.aborted) ends.current.onFinished?.()
      } catch (error) {
        if (signal.aborted) return
        log.error('WebpAnimationImage decode error: ', error)
        ends.current.onError?.()
      }
    }
    void play()
    return () => life.abort()
  }, [bytes, loopCount])

  const look = { width: props.width, height: props.height, objectFit: fit }
  return onCanvas ? (
    <canvas ref={canvas} className={props.className} style={look} />
  ) : (
    <img ref={picture} className={props.className} style={look} alt="" />
  )
}

/** Fails for a picture that is too large to draw, since the file may come from a stranger. */
async function refuseHuge(bytes: Uint8Array): Promise<void> {
  const address = URL.createObjectURL(new Blob([new Uint8Array(bytes)]))
  await loadDrawable(address).finally(() => URL.revokeObjectURL(address))
}
