import type { ReactNode } from 'react'
import { useInert } from '~/navigation/useInert'
import { LoadingLayer } from '~/ui/feedback/LoadingLayer'
import { Asset } from '~/ui/pictures/Asset'
import { BasicIcon } from '~/ui/pictures/BasicIcon'
import css from './NoloEntryPage.module.css'
import { noloPicture } from './noloPicture'

interface Props {
  onBack: () => void
  /** True while a request is under way: nothing can be tapped. */
  busy: boolean
  children: ReactNode
}

/** The frame around the phone login and the registration of the `nolo` edition. */
export function NoloEntryPage({ onBack, busy, children }: Props) {
  const part = useInert(busy)
  return (
    <div className={css.page}>
      <Asset name={noloPicture('bg_main_top.webp')} className={css.picture} />
      <main className={css.column} {...part}>
        <button type="button" className={css.back} aria-label="返回" onClick={onBack}>
          <Asset
            name={noloPicture('icon_back_black_01.png')}
            width={24}
            height={24}
            fallback={<BasicIcon name="back" />}
          />
        </button>
        {children}
      </main>
      {busy && <LoadingLayer />}
    </div>
  )
}
