import { useEffect, useState } from 'react'
import { moments } from '~/core/moments'
import { openImagePreview, openVideoPreview } from '~/media/public'
import { usePage } from '~/navigation/usePage'
import { normalizeCdnUrl } from '~/net/cdn'
import { Button } from '~/ui/controls/Button'
import { TitledPage } from '~/ui/controls/TitledPage'
import { LoadingLayer } from '~/ui/feedback/LoadingLayer'
import { useMoments } from '~/ui/useMoments'
import { useWatch } from '~/ui/useWatch'
import { MaterialExampleTile, MaterialUploadTile } from './MaterialTile'
import css from './ShowMaterialPage.module.css'
import { canSubmit, hasRecord, VideoAuthApplyNotifier } from './VideoAuthApplyNotifier'

const example = (file: string) => normalizeCdnUrl(`user/video/${file}`)

const RULES = `·请露出正脸、上半身或全身，展示更美的自己；
·视频限制时长5～10秒，大小不超过30MB；
·上传宽高比为1:1 的视频展示效果最佳。`

/** The page for handing in a photo and a short film, which the user's home page shows after a review. */
export default function ShowMaterialPage() {
  const { signal } = usePage()
  const [form] = useState(() => new VideoAuthApplyNotifier(signal))
  const state = useWatch(form)
  const { record, newPhotoPath, newCoverPath } = state
  useEffect(() => void form.loadVideoAuthRecord(), [form])
  useMoments([moments.networkBack], () => form.loadVideoAuthRecord({ showLoading: false }))
  const [photo, film, cover] = ['example_pic.jpg', 'example_video.mp4', 'example_video_cover.png'].map(
    example,
  ) as [string, string, string]
  return (
    <TitledPage title="封面视频上传">
      <main className={css.column}>
        <h2 className={css.title}>上传个人照片+视频</h2>
        <p className={css.text}>
          视频内容可以展示自己的颜值、身材、才艺等，高质量的照片+视频内容，将更容易得到异性的喜欢。
        </p>
        <h3 className={css.subtitle}>示例</h3>
        <div className={css.tiles}>
          <MaterialExampleTile
            label="查看示例照片"
            picture={photo}
            onTap={() => void openImagePreview([photo])}
          />
          <MaterialExampleTile
            label="播放示例视频"
            picture={cover}
            isFilm
            onTap={() => void openVideoPreview(film, cover)}
          />
        </div>
        <p className={css.rules}>{RULES}</p>
        <div className={css.tiles}>
          <MaterialUploadTile
            hint="点击上传照片"
            newPath={newPhotoPath}
            picture={record.pic}
            status={record.picStatus}
            reason={record.picAuditReason}
            onTap={() => void form.pickPhoto()}
          />
          <MaterialUploadTile
            hint="点击上传视频"
            newPath={newCoverPath}
            picture={record.videoCover}
            status={record.videoStatus}
            reason={record.videoAuditReason}
            isFilm
            onTap={() => void form.chooseVideo()}
          />
        </div>
      </main>
      <footer className={css.bar}>
        <Button wide busy={state.submitting} disabled={!canSubmit(state)} onClick={() => void form.submit()}>
          {hasRecord(record) ? '更新展示资料' : '提交申请'}
        </Button>
      </footer>
      {state.loading && <LoadingLayer />}
    </TitledPage>
  )
}
