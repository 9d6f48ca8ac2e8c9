import type { Channel } from './Channel'

/** Saves pictures to the folder of downloads, which is a browser's gallery. */
export const imageSaver: Channel = ({ files }) => ({
  saveImage({ filePath, name }) {
    const url = files.url(filePath)
    if (!url) return false
    const link = document.createElement('a')
    link.href = url
    link.download = name + filePath.slice(filePath.lastIndexOf('.'))
    link.click()
    return true
  },
})
