import { showActionSheet } from '~/ui/dialogs/showActionSheet'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import type { AiCoverPic } from '../models/AiHallRobot'
import type { AiCharacterForm } from './AiCharacterForm'
import css from './CoverSection.module.css'
import { deleteCover, editCover } from './changeCover'
import { AiFormCard, AiSectionTitle } from './formViews'

const PLACES = 8

/** The pictures on the companion's home page. Each change is saved at once. */
export function CoverSection({ form, signal }: { form: AiCharacterForm; signal: AbortSignal }) {
  const covers = useWatch(form, (state) => state.covers)
  const [change, busy] = useGuarded((cover: AiCoverPic | undefined) => {
    if (!cover) return editCover(form, null, signal)
    return showActionSheet(
      [
        { text: '替换', action: () => editCover(form, cover, signal) },
        { text: '删除', action: () => deleteCover(form, cover), highlighted: true },
      ],
      { showCancel: true, signal },
    )
  })
  return (
    <AiFormCard>
      <header className={css.header}>
        <AiSectionTitle title="封面相册" />
        <span className={css.hint}>点击照片可更换或删除</span>
      </header>
      <div className={css.places} aria-busy={busy}>
        {Array.from({ length: PLACES }, (_, at) => {
          const cover = covers[at]
          return (
            <button
              type="button"
              // Each place keeps its button, and with it the focus, when its picture changes.
              key={at}
              className={css.place}
              aria-disabled={busy}
              aria-label={cover ? `第${at + 1}张照片` : '添加照片'}
              onClick={() => void change(cover)}
            >
              {cover ? (
                <NetworkImageView
                  key={`${cover.coverId} ${cover.coverPic}`}
                  url={cover.coverPic}
                  height="100%"
                />
              ) : (
                <Icon name="add" size={24} color="var(--color-icon)" />
              )}
            </button>
          )
        })}
      </div>
    </AiFormCard>
  )
}
