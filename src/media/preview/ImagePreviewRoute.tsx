import { usePage } from '~/navigation/usePage'
import { openReportSubmit } from '~/settings/public'
import { ImagePreviewPage } from '~/ui/pictures/ImagePreviewPage'

interface Props {
  images: readonly string[]
  initialIndex: number
  /** The person whose pictures these are, when they can be reported. */
  reportUserId: number
}

/** Joins the preview, which knows no pages, to the page stack. */
export default function ImagePreviewRoute(props: Props) {
  const { pop } = usePage()
  return <ImagePreviewPage {...props} onClose={() => pop()} onReport={openReportSubmit} />
}
