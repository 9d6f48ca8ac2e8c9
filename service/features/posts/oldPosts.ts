import { PostPicture } from '~/feed/models/Post'
import type { Person } from '../../people/Person'
import { SeededRandom } from '../../people/random'
import type { World } from '../../world'
import type { NewPost, StoredPost } from './allPosts'
import { circles } from './groups'
import { filmOf, pictureOf, selfieOf } from './postPicture'
import { places, type Theme, words } from './words'

const MINUTE = 60_000
/** The sizes of photos, upright more often than not. */
const sizes = [
  [1080, 1440],
  [1080, 1440],
  [1080, 1080],
  [1440, 1080],
  [1080, 1920],
  [1920, 1080],
] as const

type OldPost = NewPost & Pick<StoredPost, 'reads' | 'likes'>

/** The posts that people wrote before the service started, the newest first; each text occurs once. */
export function oldPosts(world: World): OldPost[] {
  const random = new SeededRandom(1314)
  const texts = Object.entries(words).flatMap(([theme, lines]) =>
    lines.map((content) => ({ theme: theme as Theme, content })),
  )
  return random.sample(texts, texts.length).map(({ theme, content }, i) =>
    // The posts are a few minutes to more than a month old.
    writePost(world, random, theme, content, world.now() - Math.round((4 + 1.7 * i * i) * MINUTE)),
  )
}

/** Writes a post about a theme, by the given person or by somebody who lives in the service. */
export function writePost(
  world: World,
  random: SeededRandom,
  theme: Theme,
  content: string,
  time: number,
  by?: Person,
): OldPost {
  const people = [...world.people.values()].filter(({ kind, hasPast }) => kind === 'human' && hasPast)
  const author = by ?? random.pick(people)
  const film = theme !== 'none' && random.chance(0.28)
  const residents = people.filter(({ phone }) => phone === null)
  const likes = random
    .sample(residents, Math.round(0.8 * residents.length * random.next() ** 3))
    .map(({ id }) => id)
  return {
    authorId: author.id,
    content,
    ...(film
      ? { pictures: [], film: filmOf(theme === 'self' ? author.id : theme, random.between(1, 9999)) }
      : { pictures: picturesFor(author, random, theme), film: null }),
    groupId: random.chance(0.92) ? (circles.find(({ themes }) => themes.includes(theme))?.id ?? 0) : 0,
    city: '',
    location: random.chance(0.3) ? `${author.city}·${random.pick(places)}` : '',
    time,
    reads: likes.length * random.between(3, 14) + random.between(0, 40),
    likes: new Set(likes),
  }
}

function picturesFor(author: Person, random: SeededRandom, theme: Theme): PostPicture[] {
  if (theme === 'none') return []
  const count = random.pick([1, 1, 1, 1, 2, 2, 3, 4, 4, 6])
  const size = count === 1 ? random.pick(sizes) : ([1080, 1080] as const)
  // The first picture shows what the words are about, the others the author and further scenes.
  const subjects: readonly Theme[] = [theme, 'self', ...random.sample<Theme>(around, 2), 'self', theme]
  return subjects.slice(0, count).map((subject) => {
    const number = random.between(1, 9999)
    return subject === 'self'
      ? PostPicture.make({ pic: selfieOf(author.id, number, size), headRealPeople: author.realPerson })
      : PostPicture.make({ pic: pictureOf(subject, number, size) })
  })
}
const around = ['street', 'cafe', 'landscape', 'food', 'sea'] as const
