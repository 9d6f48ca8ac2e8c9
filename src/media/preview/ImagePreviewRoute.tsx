import { usePage } from '~/navigation/usePage'
import { openReportSubmit } from '~/settings/public'
import { ImagePreviewPage } from '~/ui/pictures/ImagePreviewPage'

interface Props {
  images: readonly string[]
  initialIndex: number
  /** The id of the user whose pictures these are, if they can be reported; otherwise 0. */
  reportUserId: number
}

/** Connects the preview, which knows nothing of pages, with the page stack. */
export default function ImagePreviewRoute(props: Props) {
  const { pop } = usePage()
  return <ImagePreviewPage {...props} onClose={() => pop()} onReport={openReportSubmit} />
}
