import { NetworkImageView } from '../pictures/NetworkImageView'

/** Makes the `picture` of a dialog. */
export const dialogPicture = (url: string) => (
  <NetworkImageView url={url} height={160} radius={16} style={{ marginBottom: 16 }} eager />
)
