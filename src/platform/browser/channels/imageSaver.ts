import type { Channel } from './Channel'

export const imageSaver: Channel = ({ files }) => ({
  saveImage: ({ filePath }) => files.saveToGallery(filePath),
})
