import { pop } from '~/navigation/navigation'
import { openReportSubmit } from '~/navigation/openPages'
import { ImagePreviewPage } from '~/ui/pictures/ImagePreviewPage'

interface Props {
  images: readonly string[]
  initialIndex: number
  reportUserId: number
}

export default function ImagePreviewRoute(props: Props) {
  return <ImagePreviewPage {...props} onClose={() => pop()} onReport={openReportSubmit} />
}
