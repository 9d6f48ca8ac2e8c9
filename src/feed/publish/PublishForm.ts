import type { PostGroup } from '../models/PostGroup'
import type { Place } from './place/LocationOption'

export const MAX_PICTURES = 4

export interface PublishImageItem {
  /** The path on this device. */
  readonly path: string
  /** Names the original picture, however often the user picks it. */
  readonly source: string
  /** The key of the stored picture; empty until it is uploaded. */
  readonly uploadKey: string
  /** Whether the service has refused the picture. */
  readonly flagged: boolean
}

export interface Film {
  readonly path: string
  readonly cover: string
}

/** The circle that a post belongs to. Without an id, the form shows the name but the post belongs to no circle. */
export interface Topic {
  readonly id: number | null
  readonly name: string
}

/** What the user has entered for a post, which has either pictures or a film. */
export interface PublishForm {
  readonly content: string
  /** Words that the service has refused; the field shows them in red. */
  readonly refusedWords: readonly string[]
  readonly images: readonly PublishImageItem[]
  /** Whether a chosen picture or film is still being prepared. */
  readonly preparing: boolean
  readonly film: Film | null
  readonly topic: Topic | null
  readonly place: Place | null
  /** The city where the phone is. Shown while no place is chosen, but never published. */
  readonly city: string
  readonly headRealPeople: boolean
}

export const emptyForm: PublishForm = {
  content: '',
  refusedWords: [],
  images: [],
  preparing: false,
  film: null,
  topic: null,
  place: null,
  city: '',
  headRealPeople: false,
}

export const imageItem = (path: string, source = path): PublishImageItem => ({
  path,
  source,
  uploadKey: '',
  flagged: false,
})

/** Gives the local paths of the post's files. */
export const pathsOf = ({ images, film }: Pick<PublishForm, 'images' | 'film'>): string[] =>
  film ? [film.path] : images.map(({ path }) => path)

/** Whether there is something in the form that the user would miss. */
export const isEdited = ({ content, images, film, topic, place }: PublishForm): boolean =>
  content !== '' || images.length > 0 || film !== null || Boolean(topic?.name) || place !== null

const HINT = '分享这一刻，晒给懂你的人...'

/** Gives the hint in the empty text field. Some topics have a hint of their own. */
export function hintOf(topic: Topic | null, topics: readonly PostGroup[]): string {
  const group = topic?.id && topics.find(({ groupId }) => groupId === topic.id)
  return group ? topicHint(group) : HINT
}

const topicHint = ({ defaultDescType, groupDesc }: PostGroup): string =>
  defaultDescType.trim().toUpperCase() === 'T' && groupDesc.trim() ? groupDesc : HINT
