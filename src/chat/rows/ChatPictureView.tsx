import { useEffect, useReducer, useState } from 'react'
import { platform } from '~/platform/current'
import { frameSize } from '~/ui/frameSize'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { Icon } from '~/ui/pictures/Icon'
import { localPicture, markLocalPictureBroken } from '~/ui/pictures/localPicture'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useWatch } from '~/ui/useWatch'
import { chatPictureSize } from './chatPictureSize'

interface Props {
  url: string
  localPath?: string
  /** The picture's size in pixels; 0 when it is not known. */
  width: number
  height: number
  /** Whether the file on this device is used first, as for the user's own pictures. */
  preferLocal?: boolean
  radius?: number
  /** Called with the size when the picture has loaded, if the size was not known. */
  onMeasured?: (width: number, height: number) => void
}

/** A picture in a chat. Its size on the screen follows from its own. */
export function ChatPictureView(props: Props) {
  const { url, localPath = '', width, height, preferLocal, radius = 12, onMeasured } = props
  const screen = useWatch(frameSize, (size) => size.width)
  const [decoded, setDecoded] = useState<{ width: number; height: number } | null>(null)
  const [, redraw] = useReducer((count: number) => count + 1, 0)

  const local = localPicture(localPath)
  const source = preferLocal && local ? local : url || local || ''
  const isUnknown = source === '' && localPath !== ''
  useEffect(() => {
    // Another window may be sending the picture. The file that it has kept can be shown once it was read.
    if (isUnknown) void platform.files.read(localPath).then((file) => file && redraw())
  }, [isUnknown, localPath])

  const { width: w, height: h } = decoded ?? { width, height }
  return (
    <NetworkImageView
      url={source}
      {...chatPictureSize(w, h, screen)}
      radius={radius}
      placeholder={source ? loading : missing}
      errorView={missing}
      onLoad={({ naturalWidth, naturalHeight }) => {
        setDecoded({ width: naturalWidth, height: naturalHeight })
        if (width < 1 || height < 1) onMeasured?.(naturalWidth, naturalHeight)
      }}
      onError={() => {
        if (source !== local) return
        markLocalPictureBroken(localPath)
        redraw()
      }}
    />
  )
}

const ground = { display: 'grid', placeItems: 'center', background: 'var(--color-picture)' }
const loading = (
  <span style={ground}>
    <LoadingSpinner kind="inline" />
  </span>
)
const missing = (
  <span style={ground}>
    <Icon name="brokenImage" size={36} color="var(--color-icon)" />
  </span>
)
