import type { ChatUser } from '~/im/models/ChatUser'
import { openPersonalHome } from '~/profile/public'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useWatch } from '~/ui/useWatch'
import type { ChatDetailNotifier } from '../state/ChatDetailNotifier'
import css from './ChatProfileCard.module.css'

const marriageTags: Readonly<Record<string, string>> = { Single: '单身', InLove: '恋爱中', Divorce: '离异' }

export function profileTags({ area, age, marriageStatus, professionName }: ChatUser): string[] {
  const marriage = Object.hasOwn(marriageTags, marriageStatus) ? marriageTags[marriageStatus] : ''
  return [area, age > 0 ? `${age}岁` : '', marriage ?? '', professionName].filter((tag) => tag !== '')
}

/** A card about the peer, above the first message. */
export function ChatProfileCard({ chat }: { chat: ChatDetailNotifier }) {
  const detail = useWatch(chat, (state) => state.detail)
  // The card needs a height even without content: the list leaves out a row without one, and would not look at it
  // again.
  if (!detail) return <div className={css.awaited} />
  const { friendUser: peer } = detail
  const tags = profileTags(peer)
  const point = peer.point.trim()
  const marriageIndex = detail.marriageIndex.trim()
  return (
    <div className={css.place}>
      {chat.isAiTarget && (
        <p className={css.notice}>{detail.safetyTips.trim() || '内容由AI生成，仅供参考'}</p>
      )}
      <button
        type="button"
        className={css.card}
        onClick={() => chat.targetIdNumber > 0 && openPersonalHome(chat.targetIdNumber)}
      >
        <NetworkImageView
          url={peer.headPic}
          width={50}
          height={50}
          radius={10}
          label={peer.nickname}
          placeholder={person}
          errorView={person}
        />
        <span className={css.words}>
          {tags.length > 0 && (
            <span className={css.tags}>
              {tags.map((tag) => (
                <i key={tag}>{tag}</i>
              ))}
            </span>
          )}
          {point && <span className={css.point}>{point}</span>}
        </span>
        {marriageIndex && (
          <span className={css.index}>
            <strong>{marriageIndex}</strong>缘分指数
          </span>
        )}
        <span className={css.more}>查看主页</span>
      </button>
    </div>
  )
}

const person = (
  <span className={css.person}>
    <Icon name="person" size={30} color="var(--color-icon)" />
  </span>
)
