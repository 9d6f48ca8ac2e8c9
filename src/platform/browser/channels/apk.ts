import type { Channel } from './Channel'

export const apk: Channel = () => ({
  /** The browser downloads the package and asks the user what to do with it. */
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
