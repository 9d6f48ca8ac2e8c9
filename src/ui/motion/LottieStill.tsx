import { useEffect, useState } from 'react'
import { moments } from '~/core/moments'
import { log } from '~/platform/log'
import { loadFile, loadPlayer } from './LottieView'

interface Props {
  /** The name of an animation of the app, such as "assets/json/home.json". */
  name: string
  width: number
  height: number
  /** Whether the last frame is shown, not the first. */
  isOver?: boolean
  className?: string
}

/** A frame of a vector animation as a plain picture, for lists with hundreds of rows. */
export function LottieStill({ name, width, height, isOver = false, className }: Props) {
  const [picture, setPicture] = useState(drawn.get(keyOf(name, isOver)) ?? null)
  useEffect(() => {
    const owner = new AbortController()
    const { signal } = owner
    const start = async () => {
      try {
        const picture = await drawOnce(name, isOver, width, height)
        if (!signal.aborted) setPicture(picture)
      } catch (error) {
        log.error(`Animation ${name} cannot be drawn`, error)
        // The file may have failed to load only because the network was gone.
        moments.networkBack.add(start, { once: true, signal })
      }
    }
    void start()
    return () => owner.abort()
  }, [name, isOver, width, height])
  const size = { width, height, flex: 'none' }
  if (!picture) return <span className={className} style={{ display: 'inline-block', ...size }} />
  return <img src={picture} alt="" draggable={false} className={className} style={size} />
}

const drawn = new Map<string, string>()
const drawing = new Map<string, Promise<string>>()

const keyOf = (name: string, isOver: boolean): string => `${name} ${isOver ? 'end' : 'start'}`

function drawOnce(name: string, isOver: boolean, width: number, height: number): Promise<string> {
  const key = keyOf(name, isOver)
  let work = drawing.get(key)
  if (!work) {
    work = draw(name, isOver, width, height)
    work.catch(() => drawing.delete(key))
    drawing.set(key, work)
  }
  return work
}

/** Draws the frame with as many points as the screen has at this size. */
async function draw(name: string, isOver: boolean, width: number, height: number): Promise<string> {
  const [{ default: player }, data] = await Promise.all([loadPlayer(), loadFile(name)])
  const canvas = Object.assign(document.createElement('canvas'), {
    width: width * devicePixelRatio,
    height: height * devicePixelRatio,
  })
  const context = canvas.getContext('2d')
  if (!context) throw new Error('Nothing was drawn')
  const item = player.loadAnimation({
    // The player draws on the given canvas only when it has no container.
    container: null as unknown as Element,
    renderer: 'canvas',
    autoplay: false,
    animationData: structuredClone(data),
    rendererSettings: { context, clearCanvas: true },
  })
  item.goToAndStop(isOver ? item.totalFrames - 1 : 0, true)
  const picture = canvas.toDataURL()
  item.destroy()
  drawn.set(keyOf(name, isOver), picture)
  return picture
}
