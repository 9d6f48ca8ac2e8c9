import type { Channel } from './Channel'

/** A browser's gallery is its folder of downloads. */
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
