import { log } from '~/platform/log'
import { drawSvga } from '~/ui/motion/svga/drawSvga'
import { loadSvgaMovie } from '~/ui/motion/svga/loadSvgaMovie'
import type { SvgaMovie } from '~/ui/motion/svga/SvgaMovie'
import { loadPicture } from '~/ui/pictures/loadPicture'
import type { SharePosterCommonInfo } from '../shareApi'
import type { Poster } from './Poster'

/** Room for a poster above the ways to share it. */
const MOST_WIDTH = 324
const MOST_HEIGHT = 500

export const POSTER_FAILED = '动态海报加载失败'
export const POSTER_EMPTY = '动态海报资源为空'

export interface DynamicPoster extends Poster {
  /** What is played; the poster itself is its last frame. */
  readonly movie: SvgaMovie | null
}

/** The service's animation, or its picture where there is none or it cannot be played; null without either. */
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
