import { compressImageToJpeg } from '~/media/pictures/compressImageToJpeg'
import { imageCropper } from '~/platform/browser/channels/imageCropper'
import { installFakePlatform } from '~/platform/fake/FakePlatform'

declare global {
  interface Window {
    takePhoto(): Promise<void>
    preparePortrait(): Promise<number>
  }
}

const { files } = installFakePlatform()
let photo = ''

/** Makes a photo of twelve megapixels, with as many details as a camera's. */
window.takePhoto = async () => {
  const canvas = new OffscreenCanvas(4000, 3000)
  const context = canvas.getContext('2d')!
  for (let i = 0; i < 20_000; i++) {
    context.fillStyle = `hsl(${(i * 37) % 360} 60% 50%)`
    context.fillRect((i * 7919) % 4000, (i * 104_729) % 3000, 60, 60)
  }
  photo = files.create('photo.jpg', await canvas.convertToBlob({ type: 'image/jpeg' })).path
}

/**
 * Does what happens between the album and the upload: makes a copy to look at, cuts out and turns a part, and makes the
 * portrait. Gives its width.
 */
window.preparePortrait = async () => {
  const cropper = imageCropper({ files } as never)
  const side = { maximumWidth: 1500, maximumHeight: 1500 }
  const sample = await cropper.sampleImage!({ path: photo, ...side })
  const area = { left: 0.2, top: 0.1, right: 0.8, bottom: 0.9 }
  const piece = await cropper.cropImage!({ path: sample, ...area, scale: 1, angle: 90 })
  const portrait = await compressImageToJpeg(piece as string, { shorterSide: 500, name: 'head.jpg' })
  return portrait?.width ?? 0
}
