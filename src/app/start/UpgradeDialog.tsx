import { useState } from 'react'
import { platform } from '~/platform/current'
import { Asset } from '~/ui/pictures/Asset'
import css from './UpgradeDialog.module.css'

interface Props {
  versionLabel: string
  content: string
  /** Whether the user may only update or quit. */
  isForce: boolean
  /** Starts the download; true when it has begun. */
  onUpdate: () => Promise<boolean>
  close: (started: boolean) => void
}

export function UpgradeDialog({ versionLabel, content, isForce, onUpdate, close }: Props) {
  const [isUpdating, setUpdating] = useState(false)
  const update = async () => {
    setUpdating(true)
    const started = await onUpdate()
    // A forced dialog stays until the new version has replaced this one.
    if (!started) setUpdating(false)
    else if (!isForce) close(true)
  }
  return (
    <div className={css.dialog}>
      <Asset name="assets/images/common/bg_upgrade_header.png" className={css.header} />
      <div className={css.card}>
        <h2 className={css.title}>
          发现新版本<span className={css.version}>({versionLabel})</span>
        </h2>
        <div className={css.content}>{content || '发现新版本，请及时更新。'}</div>
        <button type="button" className={css.update} disabled={isUpdating} onClick={update}>
          {isUpdating ? '更新中,请稍候' : '立即更新'}
        </button>
      </div>
      <button
        type="button"
        className={css.close}
        aria-label={isForce ? '退出应用' : '关闭'}
        onClick={() => (isForce ? platform.quit() : close(false))}
      >
        <Asset name="assets/images/common/icon_close_white_02.png" width={25} height={25} />
      </button>
    </div>
  )
}
