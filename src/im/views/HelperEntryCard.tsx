import { handleTouchAction } from '~/navigation/handleTouchAction'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { TopActInfo, TopActSubInfo } from '../models/ChatHomeInfo'
import { conversationLook } from './conversationLook'
import css from './HelperEntryCard.module.css'
import { TemplateRichTextView } from './TemplateRichTextView'

interface Props {
  entry: TopActInfo
  /** The number of the turn, counted on without end. It chooses one of the entry's messages. */
  turn: number
}

/** An entry of the service above the conversations: an activity, or how far the user has come with something. */
export function HelperEntryCard({ entry, turn }: Props) {
  const { iconUrl, touchType, touchValue } = entry
  const radius = conversationLook().helperRadius
  return (
    <button type="button" className={css.card} onClick={() => handleTouchAction(touchType, touchValue)}>
      {iconUrl && <NetworkImageView url={iconUrl} width={64} height={64} radius={radius} />}
      <span className={css.text}>
        {entry.type === 'RBHEALPER_PACE' ? (
          <Progress percent={entry.helperPace} />
        ) : (
          <Titled {...helperTextOf(entry, turn)} />
        )}
      </span>
      <Icon name="forward" size={16} color="var(--color-icon)" />
    </button>
  )
}

export function helperTextOf(entry: TopActInfo, turn: number): Pick<TopActSubInfo, 'title' | 'tipsInfo'> {
  if (entry.type === 'PBBANK_TEXT') return entry
  const messages = entry.type === 'RBHEALPER_TEXT' ? entry.receiveMessages : []
  return messages[turn % messages.length] ?? { title: entry.title, tipsInfo: null }
}

function Titled({ title, tipsInfo }: Pick<TopActSubInfo, 'title' | 'tipsInfo'>) {
  return (
    <>
      <b className={css.title}>{title}</b>
      {tipsInfo && (
        <TemplateRichTextView
          template={tipsInfo}
          color="var(--color-text-light)"
          maxLines={conversationLook().helperTipLines}
        />
      )}
    </>
  )
}

function Progress({ percent }: { percent: number }) {
  return (
    <>
      <b className={css.title}>
        已助力<span className={css.percent}>{percent}%</span>,马上就成功了
      </b>
      <progress className={css.progress} max={100} value={percent} />
    </>
  )
}
