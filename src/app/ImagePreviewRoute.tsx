import { openReportSubmit } from '~/navigation/openPages'
import { usePage } from '~/navigation/usePage'
import { ImagePreviewPage } from '~/ui/pictures/ImagePreviewPage'
import type { PropsOf } from './routes'

/** Joins the preview, which knows no pages, to the page stack. */
export default function ImagePreviewRoute(props: PropsOf<'imagePreview'>) {
  const { pop } = usePage()
  return <ImagePreviewPage {...props} onClose={() => pop()} onReport={openReportSubmit} />
}
