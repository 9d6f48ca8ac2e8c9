import { NavBar } from '~/ui/controls/NavBar'
import { StatusView } from '~/ui/feedback/StatusView'

/** Stands in for the video match, which the service does not offer yet. */
export default function VideoMatchPage() {
  return (
    <>
      <NavBar title="视频匹配" />
      <StatusView kind="empty" message="页面未接入" />
    </>
  )
}
