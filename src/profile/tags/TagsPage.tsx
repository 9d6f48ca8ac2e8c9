import { Button } from '~/ui/controls/Button'
import { NavBar } from '~/ui/controls/NavBar'
import { StatusView } from '~/ui/feedback/StatusView'
import type { TagGroup } from './TagConfig'
import css from './TagsPage.module.css'

interface Props {
  groups: readonly TagGroup[]
  chosen: readonly number[]
  limit: number
  toggle: (tagId: number) => void
  save: () => void
  saving: boolean
  /** Loads the tags again; null unless their load has failed. */
  retry: (() => Promise<void>) | null
  /** Whether each group has a card of its own, or all groups stand on the plain page. */
  look: 'cards' | 'plain'
}

export function TagsPage({ groups, chosen, limit, toggle, save, saving, retry, look }: Props) {
  return (
    <div className={css.page} data-look={look}>
      <NavBar
        title={
          <span className={css.title}>
            标签
            <small>
              已选 {chosen.length}/{limit}
            </small>
          </span>
        }
        actions={
          <Button
            height={32}
            busy={saving}
            disabled={groups.length === 0}
            className={css.save}
            onClick={save}
          >
            保存
          </Button>
        }
      />
      {retry ? (
        <StatusView kind="empty" message="暂无数据" buttonText="重新加载" onButton={retry} />
      ) : (
        <div className={css.groups}>
          {groups.map(({ name, tags }) => (
            <section key={name} className={css.group}>
              <h2 className={css.name}>{name}</h2>
              <div className={css.tags}>
                {tags.map(({ tagId, tagName }) => (
                  <button
                    type="button"
                    key={tagId}
                    className={css.tag}
                    aria-pressed={chosen.includes(tagId)}
                    onClick={() => toggle(tagId)}
                  >
                    {tagName}
                  </button>
                ))}
              </div>
            </section>
          ))}
        </div>
      )}
    </div>
  )
}
