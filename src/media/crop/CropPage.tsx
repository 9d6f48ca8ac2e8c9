import { isOhos, platform } from '~/platform/current'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { Icon } from '~/ui/pictures/Icon'
import { useWatch } from '~/ui/useWatch'
import css from './CropPage.module.css'
import type { CropPageNotifier } from './CropPageNotifier'
import { ImageCropView } from './ImageCropView'

/** The page on which the user crops a picture to a square. */
export function CropPage({ page }: { page: CropPageNotifier }) {
  const title = isOhos() ? '裁剪' : '裁剪头像'
  const { url, loading, processing } = useWatch(page)
  return (
    <div className={css.page} data-host={platform.name} role="dialog" aria-modal="true" aria-label={title}>
      <header className={css.bar}>
        <button type="button" aria-label="取消" disabled={processing} onClick={() => page.leave()}>
          <Icon name="close" />
        </button>
        <h1>{title}</h1>
        <button
          type="button"
          className={css.done}
          disabled={!url || processing}
          onClick={() => void page.confirm()}
        >
          {processing ? '处理中...' : '完成'}
        </button>
      </header>
      <div className={css.body}>
        {url ? (
          <ImageCropView url={url} crop={page.crop} />
        ) : (
          <p className={css.middle} role="status">
            {loading ? <LoadingSpinner kind="page" color="var(--white)" /> : '图片加载失败'}
          </p>
        )}
        {processing && (
          <div className={css.veil}>
            <LoadingSpinner kind="page" color="var(--white)" />
          </div>
        )}
      </div>
    </div>
  )
}
