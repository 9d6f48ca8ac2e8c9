import { log } from '~/platform/log'
import { drawSvga } from '~/ui/motion/svga/drawSvga'
import { loadSvgaMovie } from '~/ui/motion/svga/loadSvgaMovie'
import type { SvgaMovie } from '~/ui/motion/svga/SvgaMovie'
import { loadPicture } from '~/ui/pictures/loadPicture'
import type { SharePosterCommonInfo } from '../shareApi'
import type { Poster } from './Poster'

/** The greatest size of a poster, which leaves room for the buttons below. */
const MOST_WIDTH = 324
const MOST_HEIGHT = 500

export const POSTER_FAILED = '动态海报加载失败'
export const POSTER_EMPTY = '动态海报资源为空'

export interface DynamicPoster extends Poster {
  /** The animation to play. Its last frame is the poster that is shared. */
  readonly movie: SvgaMovie | null
}

/** Loads the service's animation. Without a playable one, loads its picture; null when there is neither. */
export async function loadDynamicPoster(
  { posterPic, svgInfo }: SharePosterCommonInfo,
  signal: AbortSignal,
): Promise<DynamicPoster | null> {
  const hasPicture = posterPic.trim() !== ''
  if (svgInfo) {
    try {
      return animated(await loadSvgaMovie(svgInfo, signal))
    } catch (error) {
      signal.throwIfAborted()
      log.error('加载 commonShare SVGA 失败: ', error)
      if (!hasPicture) throw error
    }
  }
  if (!hasPicture) return null
  const picture = await loadPicture(posterPic, signal)
  const size = sizeOf(picture.naturalWidth, picture.naturalHeight)
  return {
    ...size,
    movie: null,
    paint: (context) => context.drawImage(picture, 0, 0, size.width, size.height),
  }
}

const animated = (movie: SvgaMovie): DynamicPoster => ({
  ...sizeOf(movie.width, movie.height),
  movie,
  paint: (context) => drawSvga(context, movie, movie.frames - 1),
})

function sizeOf(width: number, height: number): { width: number; height: number } {
  const scale = Math.min(MOST_WIDTH / width, MOST_HEIGHT / height)
  return { width: width * scale, height: height * scale }
}
