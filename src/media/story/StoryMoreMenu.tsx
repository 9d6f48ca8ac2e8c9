import { useState } from 'react'
import { useBack } from '~/navigation/usePage'
import { openReportSubmit } from '~/settings/public'
import { showToast } from '~/ui/feedback/toast'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import css from './StoryMoreMenu.module.css'

/** The button at the top of the player, and the small menu below it. */
export function StoryMoreMenu({ authorId }: { authorId: number }) {
  const [open, setOpen] = useState(false)
  useBack(() => {
    setOpen(false)
    return open
  })
  const report = () => {
    setOpen(false)
    if (authorId > 0) void openReportSubmit(authorId)
    else showToast('暂无法举报该内容')
  }
  return (
    <div className={css.more}>
      <button
        type="button"
        className={css.button}
        aria-label="更多"
        aria-expanded={open}
        onClick={() => setOpen(!open)}
      >
        <Asset
          name="assets/images/theater/ic_listen_more.webp"
          width={28}
          height={28}
          fallback={<Icon name="more" size={28} />}
        />
      </button>
      {open && (
        <>
          <button
            type="button"
            className={css.outside}
            tabIndex={-1}
            aria-label="关闭菜单"
            onClick={() => setOpen(false)}
          />
          <div className={css.menu}>
            <button type="button" className={css.item} onClick={report}>
              举报
            </button>
          </div>
        </>
      )}
    </div>
  )
}
