import type { Ref } from 'react'
import { Card } from './Card'
import css from './TagsCard.module.css'

const ORANGE = 6

export function TagsCard({ tags }: { tags: readonly string[] }) {
  if (tags.length === 0) return null
  return (
    <Card title="我的个性">
      <TagChips tags={tags} orange={ORANGE} />
    </Card>
  )
}

interface Props {
  tags: readonly string[]
  /** How many of the first tags are orange; the others are pink. */
  orange: number
  place?: Ref<HTMLUListElement>
}

export function TagChips({ tags, orange, place }: Props) {
  return (
    <ul ref={place} className={css.tags}>
      {tags.map((tag, index) => (
        <li key={index} className={index < orange ? css.orange : css.pink}>
          {tag}
        </li>
      ))}
    </ul>
  )
}
