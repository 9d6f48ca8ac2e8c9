import { platform } from '~/platform/current'
import { forgetFile } from '../forgetFile'
import { compressImageToJpeg } from '../pictures/compressImageToJpeg'
import type { CropResult } from './cropGeometry'

export interface CropRequest {
  readonly path: string
  /** The width and height of the result, in pixels. */
  readonly size: number
  /** The quality of the JPEG, from 0 to 100. */
  readonly quality: number
}

/** The least size, in px, of the shown copy. The crop uses a larger copy, so that the result is sharp. */
const SMALLEST_SAMPLE = 1080
export const sampleSize = ({ size }: CropRequest): number => Math.max(size, SMALLEST_SAMPLE)

/** Makes a copy of the picture for a cut of `size` px; null when the phone can't read the picture. */
export async function sampleImage(path: string, size: number): Promise<string | null> {
  const answer = await platform.channels.invoke('imagecropper', 'sampleImage', {
    path,
    maximumWidth: size,
    maximumHeight: size,
  })
  return typeof answer === 'string' && answer !== '' ? answer : null
}

/** Crops the picture and gives the result in the wanted size. */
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
    forgetFile(sample)
  }
}

async function compressed(piece: string, { size, quality }: CropRequest): Promise<string> {
  const name = `avatar_${Date.now()}.jpg`
  const small = await compressImageToJpeg(piece, { shorterSide: size, quality, name })
  if (!small) return piece
  forgetFile(piece)
  return small.path
}
