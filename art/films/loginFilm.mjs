// The film that the `nolo` edition shows until the user logs in: a wall of people that drifts by. Its first picture is
// the film's cover, and stands behind the question for the user's consent.
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

const folder = fileURLToPath(new URL('../../node_modules/.cache/films/', import.meta.url))
/** The names of the film and its cover at the service. */
export const loginFilm = { video: 'login_pager_video_fy.mp4', cover: 'login_pager_cover_fy.webp' }
export const loginFilmPath = (name) => folder + name

/** The film's size: the shape of a phone, and small, since a dark veil lies over it. */
const SIZE = { width: 360, height: 780 }
const PER_SECOND = 25
const GAP = 6
const CARD = { width: 112, height: 150 }
const STEP = CARD.height + GAP
/** How many cards a column has: one more than fit, so that nobody is seen twice at a time. */
const CARDS = 6
/** How many pixels the wall moves from one picture to the next. Whole pixels keep the film small. */
const SPEED = 2
const GROUND = '#2a1622'
/** How much light the login page's veil lets through. */
const LIGHT = 0.3

/** Makes the film and its cover, unless they are up to date. Gives how many films were made. */
export async function makeLoginFilm() {
  const stamp = loginFilmPath('login.txt')
  const sources = filmSources()
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === sources) return 0
  const [{ default: sharp }, { encodeFilm }] = await Promise.all([
    import('sharp'),
    import('./encodeFilm.mjs'),
  ])
  const columns = await drawColumns()
  const film = await encodeFilm(drift(columns), { ...SIZE, perSecond: PER_SECOND, quantizationParameter: 40 })
  const cover = await firstPicture(sharp, columns).webp({ quality: 70 }).toBuffer()
  mkdirSync(folder, { recursive: true })
  writeFileSync(loginFilmPath(loginFilm.video), film)
  writeFileSync(loginFilmPath(loginFilm.cover), cover)
  writeFileSync(stamp, sources)
  return 1
}

/** Draws the wall as it is seen through the veil of the login page. */
export async function drawDarkWall() {
  const { default: sharp } = await import('sharp')
  const wall = firstPicture(sharp, await drawColumns())
  return wall.removeAlpha().linear(LIGHT, 0).webp({ quality: 70 }).toBuffer()
}

const firstPicture = (sharp, columns) => sharp(drift(columns).next().value, { raw: { ...SIZE, channels: 4 } })

/** Gives a hash that changes with everything of which the wall is made. */
export function filmSources() {
  const hash = createHash('sha1')
  for (const name of ['films', 'people']) {
    const sources = new URL(`../${name}/`, import.meta.url)
    for (const file of readdirSync(sources).sort()) hash.update(readFileSync(new URL(file, sources)))
  }
  return hash.digest('hex')
}

const drawColumns = () => Promise.all([0, 1, 2].map(drawColumn))

/**
 * Draws a column of the wall: women and men in turns. The column goes round, so the last card comes above the first
 * again.
 */
async function drawColumn(column) {
  const [{ default: sharp }, { tsImport }] = await Promise.all([import('sharp'), import('tsx/esm/api')])
  const { portrait } = await tsImport('../people/portrait.ts', import.meta.url)
  const corners = Buffer.from(
    `<svg width="${CARD.width}" height="${CARD.height}"><rect width="100%" height="100%" rx="14"/></svg>`,
  )
  const cards = await Promise.all(
    Array.from({ length: CARDS }, async (_, row) => {
      const sex = (row + column) % 2 ? 'Male' : 'Female'
      const input = await sharp(Buffer.from(portrait(column * CARDS + row, { sex })))
        .resize({ ...CARD, fit: 'cover' })
        .composite([{ input: corners, blend: 'dest-in' }])
        .png()
        .toBuffer()
      return { input, left: 0, top: row * STEP }
    }),
  )
  return sharp({ create: { width: CARD.width, height: CARDS * STEP, channels: 4, background: GROUND } })
    .composite(cards)
    .raw()
    .toBuffer()
}

/** Gives the pictures of a whole turn, in which the outer columns rise and the middle one sinks. */
function* drift(columns) {
  const turn = CARDS * STEP
  const ground = Buffer.from(`${GROUND.slice(1)}ff`, 'hex')
  const row = CARD.width * 4
  for (let moved = 0; moved < turn; moved += SPEED) {
    const picture = Buffer.alloc(SIZE.width * SIZE.height * 4, ground)
    columns.forEach((column, at) => {
      const left = GAP + at * (CARD.width + GAP)
      // The middle column is half a card lower.
      const start = at === 1 ? turn - moved + STEP / 2 : moved
      for (let y = 0; y < SIZE.height; y++) {
        const from = ((start + y) % turn) * row
        column.copy(picture, (y * SIZE.width + left) * 4, from, from + row)
      }
    })
    yield picture
  }
}
