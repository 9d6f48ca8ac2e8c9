import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { compressImageToJpeg } from '../pictures/compressImageToJpeg'
import type { CropResult } from './cropGeometry'

export interface CropRequest {
  readonly path: string
  /** The width and height of the result, in pixels. */
  readonly size: number
  /** From 0 to 100. */
  readonly quality: number
}

/** A copy small enough to be shown; the one for the crop is larger, so that the cut piece stays sharp. */
const SMALLEST_SAMPLE = 1080
export const sampleSize = ({ size }: CropRequest): number => Math.max(size, SMALLEST_SAMPLE)

/** A copy of the picture that fits into so many pixels; null when the host can't read it. */
export async function sampleImage(path: string, size: number): Promise<string | null> {
  const answer = await platform.channels.invoke('imagecropper', 'sampleImage', {
    path,
    maximumWidth: size,
    maximumHeight: size,
  })
  return typeof answer === 'string' && answer !== '' ? answer : null
}

/** Cuts the piece out of the picture and gives it in the wanted size. */
export async function cropPicture(request: CropRequest, crop: CropResult): Promise<string> {
  const sample = await sampleImage(request.path, Math.round(sampleSize(request) / crop.cropScale))
  if (!sample) throw new Error('sampleImage returned null for crop')
  try {
    const piece = await platform.channels.invoke('imagecropper', 'cropImage', {
      path: sample,
      ...crop.area,
      scale: 1,
      angle: crop.rotation,
      cx: crop.centerX,
      cy: crop.centerY,
    })
    if (typeof piece !== 'string' || piece === '') throw new Error('cropImage returned null')
    return await compressed(piece, request)
  } finally {
    forget(sample)
  }
}

async function compressed(piece: string, { size, quality }: CropRequest): Promise<string> {
  const name = `avatar_${Date.now()}.jpg`
  const small = await compressImageToJpeg(piece, { shorterSide: size, quality, name })
  if (!small) return piece
  forget(piece)
  return small.path
}

export function forget(path: string): void {
  platform.files.delete(path).catch((error) => log.error('删除临时文件失败: ', error))
}
