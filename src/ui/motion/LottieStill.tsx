import { useEffect, useState } from 'react'
import { log } from '~/platform/log'
import { loadFile, loadPlayer } from './LottieView'

interface Props {
  /** One of the app's own files, such as "assets/json/home.json". */
  name: string
  width: number
  height: number
  className?: string
}

/** The first frame of a vector animation: a plain picture, for rows that come by the hundred. */
export function LottieStill({ name, width, height, className }: Props) {
  const [picture, setPicture] = useState(drawn.get(name) ?? null)
  useEffect(() => {
    let isCurrent = true
    drawOnce(name).then(
      (picture) => isCurrent && setPicture(picture),
      (error) => log.error(`Animation ${name} cannot be drawn`, error),
    )
    return () => {
      isCurrent = false
    }
  }, [name])
  const size = { width, height, flex: 'none' }
  if (!picture) return <span className={className} style={{ display: 'inline-block', ...size }} />
  return <img src={picture} alt="" draggable={false} className={className} style={size} />
}

const drawn = new Map<string, string>()
const drawing = new Map<string, Promise<string>>()

function drawOnce(name: string): Promise<string> {
  let work = drawing.get(name)
  if (!work) {
    work = draw(name)
    work.catch(() => drawing.delete(name))
    drawing.set(name, work)
  }
  return work
}

async function draw(name: string): Promise<string> {
  const [{ default: player }, data] = await Promise.all([loadPlayer(), loadFile(name)])
  const container = document.createElement('div')
  const item = player.loadAnimation({
    container,
    renderer: 'svg',
    autoplay: false,
    animationData: structuredClone(data),
  })
  item.goToAndStop(0, true)
  const svg = container.querySelector('svg')
  if (!svg) throw new Error('Nothing was drawn')
  const picture = `data:image/svg+xml,${encodeURIComponent(new XMLSerializer().serializeToString(svg))}`
  item.destroy()
  drawn.set(name, picture)
  return picture
}
