import { openCircleDynamic } from '~/feed/public'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { PostGroup } from '../models/PostGroup'
import css from './GroupCard.module.css'

/** A circle above the posts of the tab "热门". */
export function GroupCard({
  group: { groupId, groupName, groupPic, tagIcon, postNum },
}: {
  group: PostGroup
}) {
  return (
    <button type="button" className={css.card} onClick={() => void openCircleDynamic(groupId, groupName)}>
      <span className={css.ground}>
        {groupPic && (
          <span className={css.blurred}>
            <NetworkImageView url={groupPic} height="100%" placeholder="" errorView={null} />
          </span>
        )}
      </span>
      <span className={css.picture}>
        {groupPic && <NetworkImageView url={groupPic} height="100%" errorView={null} />}
      </span>
      <b className={css.name}>{groupName}</b>
      <span className={css.count}>
        {tagIcon && (
          <NetworkImageView
            url={tagIcon}
            width={14}
            height={14}
            fit="contain"
            placeholder=""
            errorView={null}
          />
        )}
        <span>{postNum}条动态</span>
      </span>
    </button>
  )
}
