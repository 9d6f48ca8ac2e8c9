import {
  createContext,
  type ReactNode,
  type RefCallback,
  type UIEvent,
  useCallback,
  useContext,
  useEffect,
  useRef,
  useState,
} from 'react'
import { playerSlot } from '~/media/video/PlayerSlot'
import { usePage, usePageCovered, usePageShown } from '~/navigation/usePage'
import { isOhos } from '~/platform/current'
import { useShown } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import { Autoplay, type AutoplayRule } from './Autoplay'

interface Films {
  readonly autoplay: Autoplay
  /** The boxes of the films that are in the document. */
  readonly boxes: Map<number, Element>
}
const FilmsContext = createContext<Films | null>(null)

interface Props {
  /** The films of the list, by place; null stands for a place without a film. */
  films: readonly (number | null)[]
  rule: AutoplayRule
  /** False while another tab of the page is selected. */
  selected?: boolean
  /** The list that scrolls. */
  children: ReactNode
}

/** Plays the films of a list, one at a time, each when the list has come to rest at it. */
export function AutoplayArea({ films, rule, selected = true, children }: Props) {
  const { signal: page } = usePage()
  const area = useRef<HTMLDivElement>(null)
  const scroller = () => area.current?.querySelector('[data-scroller]') ?? null
  const [context] = useState<Films>(() => {
    const boxes = new Map<number, Element>()
    const around = {
      area: () => scroller()?.getBoundingClientRect() ?? null,
      box: (film: number) => boxes.get(film)?.getBoundingClientRect() ?? null,
      // On HarmonyOS each box has a player of its own.
      hasPlayer: () => isOhos() || playerSlot.isOn(page),
      freePlayer: () => playerSlot.releaseFrom(page),
    }
    return { autoplay: new Autoplay(around, rule), boxes }
  })
  const { autoplay } = context
  useEffect(() => autoplay.setFilms(films), [autoplay, films])

  // The page counts as left from the tap on, even while the next page's code is still loading.
  const [isLeft, setLeft] = useState(false)
  usePageCovered(() => setLeft(true))
  usePageShown(() => setLeft(false))
  const isShown = useShown() && selected && !isLeft
  useEffect(() => {
    if (!isShown) return
    autoplay.setShown(true)
    return () => autoplay.setShown(false)
  }, [autoplay, isShown])

  /** Passes on the scrolling of the list itself, not that of rows in it which scroll sideways. */
  const ofList = (tell: () => void) => (event: UIEvent) => void (event.target === scroller() && tell())
  return (
    <FilmsContext value={context}>
      <div
        ref={area}
        style={{ display: 'contents' }}
        onScrollCapture={ofList(() => autoplay.scrolled())}
        onScrollEndCapture={ofList(() => autoplay.rested())}
      >
        {children}
      </div>
    </FilmsContext>
  )
}

/** For a film inside an `AutoplayArea`: gives whether it plays, and the reference for its box. */
export function useAutoplay(film: number): { playing: boolean; box: RefCallback<Element> } {
  const films = useContext(FilmsContext)
  if (!films) throw new Error('This film stands outside the lists that play them')
  const { autoplay, boxes } = films
  const playing = useWatch(autoplay, (active) => active === film)
  const box = useCallback(
    (element: Element | null) => {
      if (!element) return
      boxes.set(film, element)
      autoplay.filmDrawn()
      return () => void boxes.delete(film)
    },
    [film, boxes, autoplay],
  )
  return { playing, box }
}
