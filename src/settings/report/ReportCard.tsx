import type { ReactNode } from 'react'
import { openImagePreview } from '~/media/public'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './ReportCard.module.css'
import type { ReportRecord } from './reportApi'

interface Props {
  report: ReportRecord
  title: string
  /** A button beside the title. */
  action?: ReactNode
  onTap?: () => void
}

/** A card that tells of a report: when it was made, against whom, for what, and with which pictures. */
export function ReportCard({ report, title, action, onTap }: Props) {
  const { createTime, targetNickName, reportType, detail, pics } = report
  return (
    <article>
      <time className={css.time}>{createTime}</time>
      <div className={css.card}>
        <header className={css.header}>
          {onTap ? (
            <button type="button" className={css.open} onClick={onTap}>
              {title}
            </button>
          ) : (
            <h2 className={css.title}>{title}</h2>
          )}
          {action}
        </header>
        <dl className={css.facts}>
          <dt>举报对象</dt>
          <dd className={css.line}>{targetNickName}</dd>
          <dt>举报类型</dt>
          <dd className={css.line}>{reportType}</dd>
          <dt>举报说明</dt>
          <dd>
            {detail}
            {pics.length > 0 && (
              <span className={css.pictures}>
                {pics.map((picture, index) => (
                  <button
                    type="button"
                    key={picture}
                    aria-label={`图片${index + 1}`}
                    onClick={() => void openImagePreview(pics, { initialIndex: index })}
                  >
                    <NetworkImageView url={picture} width={70} height={70} radius={10} />
                  </button>
                ))}
              </span>
            )}
          </dd>
        </dl>
      </div>
    </article>
  )
}
