import { type KeyboardEvent, type PointerEvent, useEffect, useRef } from 'react'
import { useWatch } from '~/ui/useWatch'
import type { Point } from './cropGeometry'
import type { ImageCropNotifier } from './ImageCropNotifier'
import css from './ImageCropView.module.css'

const STEP = 12
const arrows: Readonly<Record<string, Point>> = {
  ArrowLeft: { x: -STEP, y: 0 },
  ArrowRight: { x: STEP, y: 0 },
  ArrowUp: { x: 0, y: -STEP },
  ArrowDown: { x: 0, y: STEP },
}
const zooms: Readonly<Record<string, number>> = { '+': 1.1, '=': 1.1, '-': 1 / 1.1 }

interface Props {
  /** The address of a picture on this device. */
  url: string
  crop: ImageCropNotifier
}

/** The picture to crop: a finger moves it or a corner of the frame, two fingers or a wheel zoom and turn it. */
export function ImageCropView({ url, crop }: Props) {
  const state = useWatch(crop)
  const surface = useRef<HTMLDivElement>(null)
  const picture = useRef<HTMLImageElement>(null)
  const fingers = useRef(new Map<number, Point>())

  const lay = () => {
    const { clientWidth: width, clientHeight: height } = surface.current!
    const { naturalWidth, naturalHeight } = picture.current!
    if (width > 0 && naturalWidth > 0)
      crop.lay({ width, height }, { width: naturalWidth, height: naturalHeight })
  }
  const latestLay = useRef(lay)
  latestLay.current = lay

  useEffect(() => {
    const element = surface.current!
    // Added by hand, since a wheel listener of React's can't keep the page from scrolling.
    const onWheel = (event: WheelEvent) => {
      event.preventDefault()
      crop.zoom(pointIn(element, event), Math.exp(-event.deltaY * (event.ctrlKey ? 0.01 : 0.0015)))
    }
    element.addEventListener('wheel', onWheel, { passive: false })
    const observer = new ResizeObserver(() => latestLay.current())
    observer.observe(element)
    return () => {
      element.removeEventListener('wheel', onWheel)
      observer.disconnect()
    }
  }, [crop])

  const at = (event: PointerEvent) => pointIn(surface.current!, event)
  const down = (event: PointerEvent) => {
    if (event.button !== 0) return
    surface.current!.setPointerCapture(event.pointerId)
    if (fingers.current.size === 0) crop.grab(at(event))
    fingers.current.set(event.pointerId, at(event))
  }
  const move = (event: PointerEvent) => {
    const from = fingers.current.get(event.pointerId)
    if (!from) return
    const before = [...fingers.current.values()].slice(0, 2)
    fingers.current.set(event.pointerId, at(event))
    const after = [...fingers.current.values()].slice(0, 2)
    if (before[1] && after[1]) crop.pinch([before[0]!, before[1]], [after[0]!, after[1]])
    else crop.drag(from, at(event))
  }
  const up = (event: PointerEvent) => {
    if (fingers.current.delete(event.pointerId) && fingers.current.size === 0) crop.settle()
  }
  const press = (event: KeyboardEvent) => {
    const middle = { x: surface.current!.clientWidth / 2, y: surface.current!.clientHeight / 2 }
    const arrow = arrows[event.key]
    const zoom = zooms[event.key]
    if (arrow) {
      crop.grab(middle)
      crop.drag(middle, { x: middle.x + arrow.x, y: middle.y + arrow.y })
      crop.settle()
    } else if (zoom) crop.zoom(middle, zoom)
    else return
    event.preventDefault()
  }

  const laid = state && {
    ...state.ground.picture,
    transform:
      `translate(${state.crop.middle.x}px, ${state.crop.middle.y}px) translate(-50%, -50%) ` +
      `rotate(${state.crop.rotation}deg) scale(${state.crop.scale})`,
  }
  const frame = state?.crop.frame
  return (
    <div
      ref={surface}
      className={css.surface}
      role="application"
      aria-label="拖动和缩放图片"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys move the picture
      tabIndex={0}
      onPointerDown={down}
      onPointerMove={move}
      onPointerUp={up}
      onPointerCancel={up}
      onKeyDown={press}
    >
      <img
        ref={picture}
        className={css.picture}
        src={url}
        alt=""
        draggable={false}
        style={laid ?? { visibility: 'hidden' }}
        onLoad={lay}
      />
      {frame && (
        <div
          className={css.frame}
          style={{
            width: frame.right - frame.left,
            height: frame.bottom - frame.top,
            transform: `translate(${frame.left}px, ${frame.top}px)`,
          }}
        >
          {/* The four corners: top left, top right, bottom left, bottom right. */}
          <i />
          <i />
          <i />
          <i />
        </div>
      )}
    </div>
  )
}

function pointIn(element: Element, event: { clientX: number; clientY: number }): Point {
  const { left, top } = element.getBoundingClientRect()
  return { x: event.clientX - left, y: event.clientY - top }
}
