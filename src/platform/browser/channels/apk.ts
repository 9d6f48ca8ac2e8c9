import type { Channel } from './Channel'

export const apk: Channel = () => ({
  /** Starts the download. The browser asks the user what to do with the package. */
  download({ url }) {
    const address = new URL(url, location.href)
    if (!/^https?:$/.test(address.protocol)) return { enqueued: false, cached: false }
    const link = document.createElement('a')
    link.href = address.href
    link.download = ''
    link.target = '_blank'
    link.rel = 'noopener'
    link.click()
    return { enqueued: true, cached: false }
  },
})
