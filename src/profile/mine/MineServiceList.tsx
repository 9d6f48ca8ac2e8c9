import { NewsDot } from '~/ui/controls/Badge'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import css from './MineServiceList.module.css'
import { mineLook } from './mineLook'
import { type MineServiceRow, mineServiceRows } from './mineServiceRows'
import type { UserDetailInfo } from './UserDetailInfo'

export function MineServiceList({ info }: { info: UserDetailInfo }) {
  return (
    <div className={css.list}>
      {mineServiceRows(info).map((row) => (
        <MineServiceRowView key={row.title} {...row} />
      ))}
    </div>
  )
}

function MineServiceRowView({ icon, title, redDot, hasNews, open }: MineServiceRow) {
  const { picture, arrow } = mineLook()
  return (
    <button type="button" className={css.row} onClick={() => void open()}>
      <Asset
        name={picture(`icon_mine_${icon}.png`)}
        width={24}
        height={24}
        fallback={<Icon name="settings" color="var(--color-text-faint)" />}
      />
      <span className={css.title}>
        {title}
        {redDot && <NewsDot className={css.dot} />}
      </span>
      {hasNews && <span className={css.news}>新消息</span>}
      <Asset
        name={picture(arrow.file)}
        width={arrow.width}
        height={arrow.height}
        fallback={<Icon name="forward" size={13} color="var(--color-icon)" />}
      />
    </button>
  )
}
