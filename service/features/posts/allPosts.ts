import type { PostPicture } from '~/feed/models/Post'
import { blocks } from '../../people/pairs'
import { wasHere } from '../../people/presence'
import { perWorld, type World } from '../../world'
import { oldPosts } from './oldPosts'

/** A post as its author hands it in. */
export interface NewPost {
  readonly authorId: number
  readonly content: string
  readonly pictures: readonly PostPicture[]
  /** Paths of the film and of its first picture. */
  readonly film: { readonly video: string; readonly cover: string } | null
  /** The circle that the post belongs to; 0 for no circle. */
  readonly groupId: number
  /** The place that the author has chosen for the post, and its city; "" without one. */
  readonly location: string
  readonly city: string
  /** ms since the epoch */
  readonly time: number
}

export interface StoredPost extends NewPost {
  readonly id: number
  /** Whether the post has passed its review; before that only its author sees it. */
  reviewed: boolean
  reads: number
  /** The ids of the people who like the post. */
  readonly likes: Set<number>
  /** The ids of those who have ever liked it: the author has been told of them. */
  readonly fans: Set<number>
}

/** All posts, for the square, the circles, the home pages and each user's own list. */
class Posts {
  readonly #byId = new Map<number, StoredPost>()
  #nextId = 1001

  add(post: NewPost, more: Partial<Pick<StoredPost, 'reviewed' | 'reads' | 'likes'>> = {}): StoredPost {
    const stored = {
      reviewed: true,
      reads: 0,
      likes: new Set<number>(),
      fans: new Set<number>(),
      ...more,
      ...post,
      id: this.#nextId++,
    }
    this.#byId.set(stored.id, stored)
    return stored
  }

  get(id: number): StoredPost | null {
    return this.#byId.get(id) ?? null
  }

  delete(id: number): void {
    this.#byId.delete(id)
  }

  /** The posts that a user can see, the newest first. */
  seenBy(userId: number): StoredPost[] {
    return [...this.#byId.values()]
      .filter(({ reviewed, authorId }) => reviewed || authorId === userId)
      .sort((a, b) => b.time - a.time || b.id - a.id)
  }
}

export const allPosts = perWorld((world: World) => {
  const all = new Posts()
  for (const { reads, likes, ...post } of oldPosts(world)) {
    all.add(post, { reads, likes })
    const author = world.person(post.authorId)
    if (author) wasHere(author, post.time)
  }
  return all
})

/** The posts that a user finds, the newest first. After a block neither of the two finds those of the other. */
export const postsFor = (world: World, userId: number): StoredPost[] =>
  allPosts(world)
    .seenBy(userId)
    .filter(({ authorId }) => !blocks(world).between(userId, authorId))

/** An author's posts as another user sees them, the newest first. */
export const postsOf = (world: World, authorId: number, viewerId: number): StoredPost[] =>
  postsFor(world, viewerId).filter((post) => post.authorId === authorId)

export const picturesOf = ({ film, pictures }: NewPost): string[] =>
  film ? [film.cover] : pictures.map(({ pic }) => pic)
