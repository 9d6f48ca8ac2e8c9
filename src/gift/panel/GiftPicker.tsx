import { type UIEvent, useLayoutEffect, useRef, useState } from 'react'
import { FailureText } from '~/ui/feedback/FailureText'
import { StatusView } from '~/ui/feedback/StatusView'
import { LoadingIndicatorView } from '~/ui/motion/LoadingIndicatorView'
import { useWatch } from '~/ui/useWatch'
import { GiftCell } from '../GiftCell'
import { LoadFailed } from '../LoadFailed'
import type { LiveGiftDto } from '../models/GiftInfoBeans'
import type { GiftPanelNotifier } from './GiftPanelNotifier'
import css from './GiftPicker.module.css'

const PAGE = 8

interface Props {
  panel: GiftPanelNotifier
  chosen: LiveGiftDto | null
  choose: (gift: LiveGiftDto) => void
}

/** All gifts, eight on a page. Begins at the page of the chosen gift: nobody shall send one that is out of sight. */
export function GiftPicker({ panel, chosen, choose }: Props) {
  const { gifts, isLoading, error } = useWatch(panel)
  const [first] = useState(() => (chosen ? Math.floor(gifts.indexOf(chosen) / PAGE) : 0))
  const [shown, setShown] = useState(first)
  const box = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    if (box.current) box.current.scrollLeft = first * box.current.clientWidth
  }, [first])
  if (gifts.length === 0) {
    if (isLoading) return <LoadingIndicatorView text="加载中.." />
    if (error !== null) {
      const reason = <FailureText error={error} otherwise="礼物加载失败" />
      return <LoadFailed message={reason} retry={() => panel.loadGifts()} />
    }
    return <StatusView kind="empty" message="暂无礼物" />
  }
  const pages = Array.from({ length: Math.ceil(gifts.length / PAGE) }, (_, page) =>
    gifts.slice(page * PAGE, (page + 1) * PAGE),
  )
  const scrolled = ({ currentTarget: { scrollLeft, clientWidth } }: UIEvent<HTMLElement>) =>
    setShown(Math.round(scrollLeft / clientWidth))
  const cell = (gift: LiveGiftDto, place: number) => (
    <GiftCell
      key={place}
      name={gift.giftName ?? ''}
      price={gift.beans}
      picture={gift.pic}
      tags={gift.tagContent ?? ''}
      selected={gift.chatGiftId === chosen?.chatGiftId}
      onTap={() => choose(gift)}
    />
  )
  return (
    <div className={css.picker}>
      <div ref={box} className={css.pages} onScroll={scrolled}>
        {pages.map((page, index) => (
          <div key={index} className={css.page}>
            {page.map(cell)}
          </div>
        ))}
      </div>
      {pages.length > 1 && (
        <div className={css.dots}>
          {pages.map((_, index) => (
            <i key={index} data-shown={index === shown} />
          ))}
        </div>
      )}
    </div>
  )
}
