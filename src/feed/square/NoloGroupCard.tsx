import { openCircleDynamic } from '~/feed/public'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { PostGroup } from '../models/PostGroup'
import css from './NoloGroupCard.module.css'

const path = 'packages/brand_nolo/assets/images/nolo_dynamic'

/** A circle above the posts of the tab "热门", in the look of the `nolo` edition. */
export function NoloGroupCard({
  group: { groupId, groupName, groupPic, tagIcon, postNum },
}: {
  group: PostGroup
}) {
  const sign = <Asset name={`${path}/icon_topic_tag_01.png`} width={16} height={16} />
  return (
    <button type="button" className={css.card} onClick={() => void openCircleDynamic(groupId, groupName)}>
      <Asset name={`${path}/bg_dynamic_group.png`} className={css.ground} />
      <span className={css.inner}>
        <span className={css.picture}>
          {groupPic && <NetworkImageView url={groupPic} height="100%" errorView={null} />}
        </span>
        <span className={css.text}>
          <b className={css.name}>{groupName}</b>
          <span className={css.count}>
            {tagIcon ? (
              <NetworkImageView
                url={tagIcon}
                width={16}
                height={16}
                fit="contain"
                placeholder={sign}
                errorView={sign}
              />
            ) : (
              sign
            )}
            <span>{postNum}条动态</span>
          </span>
        </span>
      </span>
    </button>
  )
}
