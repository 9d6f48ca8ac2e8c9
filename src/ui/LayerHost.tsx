import { type MouseEvent, memo, type ReactElement, useLayoutEffect, useRef, useState } from 'react'
import hidden from './Covered.module.css'
import { EachAlone } from './EachAlone'
import { ErrorBoundary } from './ErrorBoundary'
import css from './LayerHost.module.css'
import { type Layer, layers } from './layers'
import { giveFocus, useLastControl } from './useLastControl'
import { CoveredContext } from './useShown'
import { useWatch } from './useWatch'

/** The id of the topmost modal layer, below which nothing can be used; null when there is none. */
export function useModalLayer(): number | null {
  useWatch(layers)
  return layers.shown().findLast((layer) => layer.modal && !layer.leaving)?.id ?? null
}

const isFloating = ({ level }: Layer) => level === 'float' || level === 'window'

/** The views of the floating layers, or of all others, each at its height among those in sight. */
function useViews(areFloating: boolean): ReactElement[] {
  const modal = useModalLayer()
  const shown = layers.shown()
  const lowestOpen = shown.findIndex((layer) => layer.id === modal)
  return layers.all().flatMap((layer) => {
    if (isFloating(layer) !== areFloating) return []
    const index = shown.indexOf(layer)
    const covered = index < 0
    const inert = covered || layer.leaving || index < lowestOpen
    return <LayerView key={layer.id} {...{ layer, covered, inert }} height={index + 1} />
  })
}

/**
 * The floating windows. They stand before the pages and dialogs, so that keys reach a call's buttons before a list
 * without end.
 */
export function FloatingLayers() {
  return <EachAlone>{useViews(true)}</EachAlone>
}

/** All other layers above the pages. */
export function LayerHost() {
  const views = useViews(false)
  const shown = layers.shown()
  const modal = useModalLayer()
  // There is no shield before the first dialog: a tap on the launch picture has to get through.
  const [hasHadDialog, setHasHadDialog] = useState(false)
  if (modal !== null && !hasHadDialog) setHasHadDialog(true)

  if (hasHadDialog) {
    // The key changes with each dialog or ringing call that opens or closes, which starts the shield's animation again.
    // The call itself lies above the shield: its buttons were there before.
    const below = shown.filter(({ level }) => level !== 'alarm')
    const dialogs = layers.all().filter(({ level }) => level === 'dialog')
    const shield = <span key={`shield ${modal}`} className={css.shield} style={{ zIndex: below.length }} />
    views.splice(dialogs.length, 0, shield)
  }
  return <EachAlone>{views}</EachAlone>
}

interface LayerProps {
  layer: Layer
  height: number
  /** Whether another page lies over the layer's own. */
  covered: boolean
  inert: boolean
}

function LayerView({ layer, height, covered, inert }: LayerProps) {
  const box = useRef<HTMLDivElement>(null)
  const pressed = useRef(false)
  const [last, keep] = useLastControl()
  const { modal, leaving, focusBefore } = layer
  // A dialog of a covered page begins when the user is back there; from then on it lives as long as it is open.
  const [begun, setBegun] = useState(!covered)
  if (!covered && !begun) setBegun(true)

  // Gives the focus to the dialog, so that screen readers say its name. Whoever is back from another page goes on where
  // they were.
  useLayoutEffect(() => {
    if (!modal || covered || box.current?.contains(document.activeElement) || giveFocus(last.current)) return
    const dialog = box.current?.querySelector<HTMLElement>('[role$="dialog"]') ?? box.current
    dialog?.setAttribute('tabindex', '-1')
    dialog?.focus({ preventScroll: true })
  }, [modal, covered, last])

  // Gives the focus back to the element that had it before, as soon as the page below can take it.
  useLayoutEffect(() => {
    if (!leaving || !(modal || box.current?.contains(document.activeElement))) return
    if (focusBefore instanceof HTMLElement && focusBefore !== document.body && focusBefore.isConnected) {
      focusBefore.focus({ preventScroll: true })
    }
  }, [modal, leaving, focusBefore])

  // A long press opens a sheet while the finger is still down. When it lifts, the browser sends a click to what
  // lies there now, so only presses that began in this layer count. Clicks by keyboard or screen reader have no
  // press; their detail is 0.
  const ignoreEarlierPress = (event: MouseEvent<HTMLElement>) => {
    if (pressed.current || event.detail === 0) return keep(event)
    event.stopPropagation()
    event.preventDefault()
  }

  return (
    <div
      ref={box}
      onPointerDownCapture={() => {
        pressed.current = true
      }}
      onClickCapture={ignoreEarlierPress}
      onFocusCapture={keep}
      className={`${css.layer} ${covered ? hidden.covered : ''}`}
      style={{ zIndex: height }}
      tabIndex={-1}
      inert={inert}
      data-modal={modal === true}
      data-leaving={leaving}
      data-covered={covered}
    >
      {/* The layer closes after React's work: what it sets off may fail too, or open the same layer again. */}
      <ErrorBoundary onError={() => setTimeout(() => layers.fail(layer.id))}>
        <CoveredContext value={covered}>{begun && <Content render={layer.render} />}</CoveredContext>
      </ErrorBoundary>
    </div>
  )
}

const Content = memo(({ render }: Pick<Layer, 'render'>) => render())
