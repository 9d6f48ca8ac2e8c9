import { openSheet } from '~/ui/dialogs/openDialog'
import { TitledSheet } from '~/ui/dialogs/TitledSheet'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { PostGroup } from '../../models/PostGroup'
import css from './showTopicSheet.module.css'
import { TagIcon } from './TopicChips'

/** Lets the user choose among all topics. Resolves with undefined when they choose none. */
export function showTopicSheet(
  topics: readonly PostGroup[],
  signal: AbortSignal,
): Promise<PostGroup | undefined> {
  return openSheet<PostGroup>(
    (close) => (
      <TitledSheet title="添加话题" note="添加话题获得更多曝光哦～" onClose={() => close()}>
        <div className={css.list}>
          {topics.map((topic) => (
            <button type="button" key={topic.groupId} className={css.row} onClick={() => close(topic)}>
              <NetworkImageView
                url={topic.groupPic}
                width={48}
                height={48}
                radius="var(--radius-8)"
                errorView={<span className={css.noPicture} />}
              />
              <span className={css.words}>
                <span className={css.name}>
                  <strong>{topic.groupName}</strong>
                  <TagIcon url={topic.tagIcon} />
                </span>
                <small>{topic.postNum}条动态</small>
              </span>
            </button>
          ))}
        </div>
      </TitledSheet>
    ),
    { label: '添加话题', signal },
  )
}
