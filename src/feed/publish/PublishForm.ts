import type { PostGroup } from '../models/PostGroup'
import type { Place } from './place/LocationOption'

export const MAX_PICTURES = 4

export interface PublishImageItem {
  /** On this device. */
  readonly path: string
  /** The same for the same picture, however often it is picked. */
  readonly source: string
  /** Under which the service keeps it; empty until it was uploaded. */
  readonly uploadKey: string
  /** The service has refused it. */
  readonly flagged: boolean
}

export interface Film {
  readonly path: string
  readonly cover: string
}

/** The circle that a post belongs to. Without an id only its name stands in the form. */
export interface Topic {
  readonly id: number | null
  readonly name: string
}

/** What the user has entered for a post. It carries either pictures or a film. */
export interface PublishForm {
  readonly content: string
  /** The service has refused them; they are drawn in red. */
  readonly refusedWords: readonly string[]
  readonly images: readonly PublishImageItem[]
  /** Something that was picked is on its way into the post. */
  readonly preparing: boolean
  readonly film: Film | null
  readonly topic: Topic | null
  readonly place: Place | null
  /** Where the phone is; it is only shown, while no place is chosen. */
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

/** The files of the post on this device. */
export const pathsOf = ({ images, film }: Pick<PublishForm, 'images' | 'film'>): string[] =>
  film ? [film.path] : images.map(({ path }) => path)

/** Whether there is something in the form that the user would miss. */
export const isEdited = ({ content, images, film, topic, place }: PublishForm): boolean =>
  content !== '' || images.length > 0 || film !== null || Boolean(topic?.name) || place !== null

const HINT = '分享这一刻，晒给懂你的人...'

/** What stands in the empty text field: some topics ask something of their own. */
export function hintOf(topic: Topic | null, topics: readonly PostGroup[]): string {
  const group = topic?.id && topics.find(({ groupId }) => groupId === topic.id)
  return group ? topicHint(group) : HINT
}

const topicHint = ({ defaultDescType, groupDesc }: PostGroup): string =>
  defaultDescType.trim().toUpperCase() === 'T' && groupDesc.trim() ? groupDesc : HINT
