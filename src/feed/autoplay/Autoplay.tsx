import {
  createContext,
  type ReactNode,
  type RefCallback,
  useContext,
  useEffect,
  useRef,
  useState,
} from 'react'
import { Value } from '~/core/Notifier'
import { useWatch } from '~/ui/useWatch'
import type { Post } from '../models/Post'

/** A list has come to rest. */
const REST_MS = 100

const hasFilm = ({ videoUrl }: Post): boolean => videoUrl !== ''

interface AutoplayState {
  /** The post whose film plays. */
  readonly active: Value<number | null>
  /** Where the films are, by post. */
  readonly boxes: Map<number, Element>
}
const AutoplayContext = createContext<AutoplayState>({
  active: new Value<number | null>(null),
  boxes: new Map(),
})

interface Props {
  posts: readonly Post[]
  /** False while another tab of the page is selected: then nothing plays. */
  selected?: boolean
  /** The scrolling list of these posts. */
  children: ReactNode
}

/** Plays one film of a list of posts at a time, once scrolling rests. */
export function AutoplayArea({ posts, selected = true, children }: Props) {
  const [state] = useState<AutoplayState>(() => ({
    active: new Value<number | null>(null),
    boxes: new Map(),
  }))
  const area = useRef<HTMLDivElement>(null)
  const timer = useRef(0)

  const rest = () => {
    clearTimeout(timer.current)
    timer.current = window.setTimeout(() => {
      const view = area.current?.querySelector('[data-scroller]')?.getBoundingClientRect()
      const whole = posts.filter((post) => {
        const box = hasFilm(post) && state.boxes.get(post.postId)?.getBoundingClientRect()
        return view && box && box.top >= view.top && box.bottom <= view.bottom
      })
      state.active.set(selected ? (whole[Math.floor((whole.length - 1) / 2)]?.postId ?? null) : null)
    }, REST_MS)
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: the first posts, and a change of the tab
  useEffect(() => {
    rest()
    return () => clearTimeout(timer.current)
  }, [posts.length, selected])

  return (
    <AutoplayContext value={state}>
      <div ref={area} style={{ display: 'contents' }} onScrollCapture={rest}>
        {children}
      </div>
    </AutoplayContext>
  )
}

/** For the film of a post in such a list: whether it plays, and the reference that its box takes. */
export function useAutoplay({ postId }: Post): { playing: boolean; box: RefCallback<Element> } {
  const { active, boxes } = useContext(AutoplayContext)
  const playing = useWatch(active, (id) => id === postId)
  const [box] = useState(() => (element: Element | null) => {
    if (!element) return
    boxes.set(postId, element)
    return () => void boxes.delete(postId)
  })
  return { playing, box }
}
