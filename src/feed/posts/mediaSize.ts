import { type Size, sizeInAddress } from '~/ui/pictures/sizeInAddress'
import type { Post } from '../models/Post'

const LEAST = 150
const HIGHEST = 200
const GAP = 5
/** The most pictures that a grid shows. */
export const SHOWN = 4
/** The width, in px, that a list keeps free beside a single picture. */
const LIST_MARGIN = 175

/** The room that a post has where it is drawn. */
interface Place {
  /** The width of the app's screen. */
  readonly screen: number
  /** The width of the column below the author's name. */
  readonly column: number
  /** The greatest width for media, where a page sets one; otherwise it follows from the screen. */
  readonly room?: number
}

/** Gives the size of a post's film or pictures, before they are loaded. */
export function mediaSize({ videoUrl, videoCover, picList }: Post, { screen, column, room }: Place): Size {
  const shown = Math.min(picList.length, SHOWN)
  if (videoUrl || shown === 1) {
    return singleMediaSize(videoUrl ? videoCover : (picList[0]?.pic ?? ''), room ?? screen - LIST_MARGIN)
  }
  const cell = cellSize(room ?? column)
  const columns = columnsFor(picList.length)
  const rows = Math.ceil(shown / columns)
  return { width: columns * (cell + GAP) - GAP, height: rows * (cell + GAP) - GAP }
}

/** Cells have the same width in two columns as in three. */
const cellSize = (width: number): number => Math.floor((width - 2 * GAP) / 3)
export const columnsFor = (pictures: number): number => (pictures === 2 || pictures === 4 ? 2 : 3)

/** Gives the size of a single picture or film, from the size that its address tells. */
export function singleMediaSize(address: string, room: number): Size {
  const limit = Math.max(LEAST, room)
  const given = sizeInAddress(address)
  const { width, height } = given ? fitted(given, limit) : { width: HIGHEST, height: HIGHEST }
  return { width: Math.max(LEAST, Math.round(width)), height: Math.max(LEAST, Math.round(height)) }
}

function fitted({ width, height }: Size, limit: number): Size {
  const ratio = height / width
  if (ratio > 0.95 && ratio < 1.05) {
    return height > HIGHEST || width > limit ? { width: HIGHEST, height: HIGHEST } : { width, height }
  }
  if (height > width) {
    return height > HIGHEST ? { width: (width * HIGHEST) / height, height: HIGHEST } : { width, height }
  }
  return width > limit ? { width: limit, height: limit * ratio } : { width, height }
}
