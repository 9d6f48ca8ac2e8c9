import { type ReactNode, type UIEvent, useRef } from 'react'
import { perEdition } from '~/core/editions'
import { Asset } from '~/ui/pictures/Asset'
import type { PostGroup } from '../models/PostGroup'
import { GroupCard } from './GroupCard'
import css from './HotTopicStrip.module.css'
import { NoloGroupCard } from './NoloGroupCard'

interface Props {
  groups: readonly PostGroup[]
}

/** Popular circles, side by side. */
export const HotTopicStrip = (props: Props) => strip()(props)

const strip = perEdition({
  common: ({ groups }: Props) => (
    <section>
      <h2 className={css.title}>
        <Asset name="assets/images/dynamic_publish/icon_title_dynamic.png" width={18} height={18} />
        热门话题
      </h2>
      <Sideways className={css.cards}>
        {groups.map((group) => (
          <GroupCard key={group.groupId} group={group} />
        ))}
      </Sideways>
    </section>
  ),
  nolo: ({ groups }: Props) => (
    <section>
      <Sideways className={css.pairs}>
        {groups.map((group) => (
          <NoloGroupCard key={group.groupId} group={group} />
        ))}
      </Sideways>
    </section>
  ),
})

/** A row that scrolls sideways, with a small bar below that shows how far it is scrolled. */
function Sideways({ className, children }: { className?: string; children: ReactNode }) {
  const bar = useRef<HTMLDivElement>(null)
  const scrolled = ({ currentTarget: row }: UIEvent<HTMLElement>) => {
    const way = row.scrollWidth - row.clientWidth
    bar.current?.style.setProperty('--progress', String(way > 0 ? row.scrollLeft / way : 0))
  }
  return (
    <>
      <div className={`${css.row} ${className}`} onScroll={scrolled}>
        {children}
      </div>
      <div ref={bar} className={css.bar} />
    </>
  )
}
