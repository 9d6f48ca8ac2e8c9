import type { Channel } from './Channel'

export const photoPicker: Channel = ({ files }) => ({
  async pickPhotos({ type, maxCount }) {
    const picked = await files.pick({ kind: type === 'video' ? 'video' : 'image', max: maxCount })
    return picked.map((file) => file.path)
  },
})
