import { handleTouchAction } from '~/navigation/handleTouchAction'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { TimeText } from '~/ui/TimeText'
import { type ChatMessage, contentOf } from '../../models/ChatMessage'
import { conversationLook } from '../conversationLook'
import { formatRelativeTime } from '../timeTexts'
import css from './notices.module.css'

const firstText = (...texts: (string | undefined)[]) =>
  texts.map((text) => text?.trim()).find(Boolean) ?? '系统消息'

/** A message of the service, with a link if it has one. */
export function SystemNoticeItem({ message }: { message: ChatMessage }) {
  const notice = contentOf(message, 'SystemNotice')
  const header = firstText(notice?.subTitle, notice?.title, message.summary)
  const body = firstText(notice?.body, notice?.title, message.summary)
  const touchType = notice?.touchType.trim()
  const content = (
    <>
      <span className={css.head}>
        <NetworkImageView
          url={notice?.icon ?? ''}
          width={24}
          height={24}
          radius="50%"
          placeholder={<DefaultIcon />}
          errorView={<DefaultIcon />}
        />
        <b className={css.name}>{header}</b>
        <NoticeTime message={message} />
      </span>
      <span className={css.body}>{body}</span>
      {touchType && (
        <span className={css.more}>
          查看详情
          <Icon name="forward" size={14} color="var(--color-icon)" />
        </span>
      )}
    </>
  )
  if (!touchType) return <div className={css.card}>{content}</div>
  return (
    <button
      type="button"
      className={css.card}
      onClick={() => handleTouchAction(touchType, notice?.touchValue, header)}
    >
      {content}
    </button>
  )
}

const DefaultIcon = () => (
  <Asset name={conversationLook().systemNoticeIcon} width={24} height={24} fallback={<Icon name="bell" />} />
)

export function NoticeTime({ message: { sdkMessage } }: { message: ChatMessage }) {
  return (
    <time className={css.time}>
      <TimeText at={(now) => formatRelativeTime(sdkMessage.sentTime, now)} />
    </time>
  )
}
