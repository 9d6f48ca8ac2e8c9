import { type ReactNode, useEffect, useLayoutEffect, useRef } from 'react'
import css from './AppFrame.module.css'
import { SpeechOverlay } from './feedback/SpeechOverlay'
import { ToastOverlay } from './feedback/ToastOverlay'
import { frameSize } from './frameSize'
import { ignoreSecondTaps } from './helpers/ignoreSecondTaps'
import { followTouches } from './helpers/isFocusedByKeys'
import { FloatingLayers, LayerHost, useModalLayer } from './LayerHost'
import './tokens.css'
import './base.css'

/** The app's screen: the pages, above them all layers and toasts, and the words that only screen readers say. */
export function AppFrame({ children }: { children: ReactNode }) {
  const frame = useRef<HTMLDivElement>(null)
  const covered = useModalLayer() !== null
  useLayoutEffect(() => {
    const element = frame.current
    if (!element) return
    const measure = () => frameSize.set({ width: element.clientWidth, height: element.clientHeight })
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    return () => observer.disconnect()
  }, [])
  useEffect(() => {
    const { current: element } = frame
    if (!element) return
    const owner = new AbortController()
    element.addEventListener('focusout', forgetCaret, { signal: owner.signal })
    followTouches(element, owner.signal)
    ignoreSecondTaps(element, owner.signal)
    return () => owner.abort()
  }, [])
  return (
    <div className={css.desk}>
      <div className={css.frame} ref={frame}>
        <div className={css.layers}>
          <FloatingLayers />
          <div className={css.pages} inert={covered}>
            {children}
          </div>
          <LayerHost />
        </div>
        <ToastOverlay />
        <SpeechOverlay />
      </div>
    </div>
  )
}

/**
 * Removes the caret of a text field that has lost the focus. A browser keeps it even when the field is gone, and then
 * looks through the whole document for a place to draw it, in every frame in which something changes.
 */
const forgetCaret = () => getSelection()?.removeAllRanges()
