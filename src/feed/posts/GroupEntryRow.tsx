import { openCircleDynamic } from '~/feed/public'
import { Icon } from '~/ui/pictures/Icon'
import type { PostGroupRef } from '../models/Post'
import css from './GroupEntryRow.module.css'

/** A circle that a list shows in place of a post. */
export function GroupEntryRow({ group: { groupId, groupName, groupDesc } }: { group: PostGroupRef }) {
  return (
    <button type="button" className={css.row} onClick={() => void openCircleDynamic(groupId, groupName)}>
      <span className={css.tile}>
        <Icon name="people" size={24} />
      </span>
      <span className={css.text}>
        <b className={css.name}>{groupName}</b>
        {groupDesc && <span className={css.about}>{groupDesc}</span>}
      </span>
      <Icon name="forward" size={18} color="var(--color-icon)" />
    </button>
  )
}
