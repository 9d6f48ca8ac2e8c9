import { useEffect, useRef, useState } from 'react'
import { usePage, usePageCovered } from '~/navigation/usePage'
import { NavBar } from '~/ui/controls/NavBar'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { useWatch } from '~/ui/useWatch'
import { BeautyPanel } from './BeautyPanel'
import { BeautyPreviewNotifier } from './BeautyPreviewNotifier'
import css from './BeautyPreviewPage.module.css'

/** The user's own picture as others see it in a call, and the panel that changes it. */
export default function BeautyPreviewPage() {
  const page = usePage()
  const pop = useRef(page.pop)
  const [preview] = useState(() => new BeautyPreviewNotifier(page.signal))
  const { phase, picture } = useWatch(preview)
  useEffect(() => void preview.start(), [preview])
  usePageCovered(() => preview.stop())
  useEffect(() => {
    if (phase === 'over') pop.current()
  }, [phase])
  return (
    <main className={css.page}>
      {picture && <Mirror picture={picture} />}
      {phase === 'failed' && <p className={css.place}>本地预览</p>}
      {phase === 'starting' && (
        <div className={css.starting} role="status" aria-label="正在打开相机">
          <LoadingSpinner size={30} color="var(--white)" />
        </div>
      )}
      <NavBar clear light name="美颜设置" className={css.bar} />
      <div className={css.panel}>
        <BeautyPanel />
      </div>
    </main>
  )
}

function Mirror({ picture }: { picture: MediaStreamTrack }) {
  const video = useRef<HTMLVideoElement>(null)
  useEffect(() => {
    if (video.current) video.current.srcObject = new MediaStream([picture])
  }, [picture])
  return <video ref={video} className={css.picture} aria-label="我的画面" autoPlay muted playsInline />
}
