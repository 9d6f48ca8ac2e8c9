import { Card } from './Card'
import css from './TagsCard.module.css'

const ORANGE = 6

export function TagsCard({ tags }: { tags: readonly string[] }) {
  if (tags.length === 0) return null
  return (
    <Card title="我的个性">
      <ul className={css.tags}>
        {tags.map((tag, index) => (
          <li key={index} className={index < ORANGE ? css.orange : css.pink}>
            {tag}
          </li>
        ))}
      </ul>
    </Card>
  )
}
