import { type Size, sizeInAddress } from '~/ui/pictures/sizeInAddress'
import type { Post } from '../models/Post'

const LEAST = 150
const HIGHEST = 200
const GAP = 5
/** A grid shows no more pictures than these. */
export const SHOWN = 4
/** What a list leaves for a single picture beside and around it. */
const LIST_MARGIN = 175

/** Where a post is drawn. */
interface Place {
  /** The app's screen. */
  readonly screen: number
  /** The width of what stands below the author's name. */
  readonly column: number
  /** The widest that anything may be, where that is not up to the screen. */
  readonly room?: number
}

/** The box of a post's film or pictures, known before they load. */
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

/** Cells are as wide in two columns as in three. */
const cellSize = (width: number): number => Math.floor((width - 2 * GAP) / 3)
export const columnsFor = (pictures: number): number => (pictures === 2 || pictures === 4 ? 2 : 3)

/** The box of a single picture or film, from the size in its address. */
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
