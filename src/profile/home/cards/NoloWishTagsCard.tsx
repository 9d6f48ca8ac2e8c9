import { useEffect, useRef, useState } from 'react'
import { Card, JoinedCards } from './Card'
import css from './NoloWishTagsCard.module.css'
import { TagChips } from './TagsCard'

export function NoloWishTagsCard({ wish, tags }: { wish: string; tags: readonly string[] }) {
  return (
    <JoinedCards>
      {wish && (
        <Card title="交友心愿">
          <p className={css.wish}>{wish}</p>
        </Card>
      )}
      {tags.length > 0 && (
        <Card title="标签">
          <Tags tags={tags} />
        </Card>
      )}
    </JoinedCards>
  )
}

/** The tags; those in the first row have a colour of their own. */
function Tags({ tags }: { tags: readonly string[] }) {
  const list = useRef<HTMLUListElement>(null)
  const [inFirstRow, setInFirstRow] = useState(tags.length)
  useEffect(() => {
    const { current } = list
    if (!current) return
    const observer = new ResizeObserver(() => {
      const tops = [...current.children].map((chip) => (chip as HTMLElement).offsetTop)
      setInFirstRow(tops.filter((top) => top === tops[0]).length)
    })
    observer.observe(current)
    return () => observer.disconnect()
  }, [])
  return <TagChips tags={tags} orange={inFirstRow} place={list} />
}
