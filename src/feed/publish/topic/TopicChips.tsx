import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { PostGroup } from '../../models/PostGroup'
import css from './TopicChips.module.css'

interface Props {
  topics: readonly PostGroup[]
  onMore: () => void
  onChoose: (topic: PostGroup) => void
}

/** The topics in a line that scrolls sideways. The first chip opens the list of all topics. */
export function TopicChips({ topics, onMore, onChoose }: Props) {
  return (
    <div className={css.row}>
      <button type="button" className={`${css.chip} ${css.orange}`} onClick={onMore}>
        <Asset name="assets/images/dynamic_publish/icon_topic_tag_dynamic.png" width={14} height={14} />
        添加话题
      </button>
      {topics.map((topic) => (
        <button type="button" key={topic.groupId} className={css.chip} onClick={() => onChoose(topic)}>
          <Asset name="assets/images/dynamic_publish/icon_grey_tag_publish.png" width={14} height={14} />
          {topic.groupName}
          <TagIcon url={topic.tagIcon} />
        </button>
      ))}
    </div>
  )
}

/** The icon of a topic that is new or popular; nothing is shown while it loads or when it is missing. */
export function TagIcon({ url }: { url: string }) {
  return (
    url !== '' && (
      <NetworkImageView
        url={url}
        width={16}
        height={16}
        fit="contain"
        placeholder={null}
        errorView={null}
        eager
      />
    )
  )
}

/** The topic that the post belongs to. */
export function ChosenTopic({ name, onRemove }: { name: string; onRemove: () => void }) {
  return (
    <span className={`${css.chip} ${css.orange} ${css.chosen}`}>
      <Asset name="assets/images/dynamic_publish/icon_topic_tag_dynamic.png" width={14} height={14} />
      <span className={css.name}>{name}</span>
      <button type="button" className={css.remove} aria-label={`移除话题${name}`} onClick={onRemove}>
        <Asset name="assets/images/dynamic_publish/icon_close_dynamic.png" width={14} height={14} />
      </button>
    </span>
  )
}
