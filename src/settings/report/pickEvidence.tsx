import { useEffect, useRef } from 'react'
import { Virtualizer, type VirtualizerHandle } from 'virtua'
import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { userCache } from '~/im/UserCacheManager'
import { EmojiText } from '~/im/views/EmojiText'
import { formatEvidenceTime } from '~/im/views/timeTexts'
import { Checkbox } from '~/ui/controls/Checkbox'
import { NavBar } from '~/ui/controls/NavBar'
import { StatusView } from '~/ui/feedback/StatusView'
import { TappableRows } from '~/ui/lists/TappableRows'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { openForResult } from '~/ui/openForResult'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { Icon } from '~/ui/pictures/Icon'
import { pictureSource } from '~/ui/pictures/localPicture'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useWatch } from '~/ui/useWatch'
import { EvidenceListNotifier } from './EvidenceListNotifier'
import { evidencePicture, evidenceText } from './evidence'
import css from './pickEvidence.module.css'

/** Lets the user choose messages of a chat as evidence; null when the user goes back. */
export async function pickEvidence(
  peer: number,
  before: readonly ChatMessage[],
  signal: AbortSignal,
): Promise<ChatMessage[] | null> {
  const chosen = await openForResult<ChatMessage[]>((close, closed) => {
    const list = new EvidenceListNotifier(String(peer), before, closed)
    void list.load()
    const leave = () => close()
    return {
      render: () => <EvidencePicker list={list} onBack={leave} onDone={() => close(list.result())} />,
      onBack: leave,
    }
  }, signal)
  return chosen ?? null
}

/** How near to the top, in px, the user scrolls before older messages are loaded. */
const NEAR_TOP = 120

function EvidencePicker(props: { list: EvidenceListNotifier; onBack: () => void; onDone: () => void }) {
  const { list } = props
  const { messages, chosen, loading, hasMore } = useWatch(list)
  const scroller = useRef<HTMLDivElement>(null)
  const rows = useRef<VirtualizerHandle>(null)
  const isEmpty = messages.length === 0
  useEffect(() => {
    if (!isEmpty) rows.current?.scrollToIndex(list.state.messages.length - 1, { align: 'end' })
  }, [isEmpty, list])

  return (
    <div className={css.page}>
      <NavBar
        title="选择聊天记录"
        onBack={props.onBack}
        actions={
          <button type="button" className={css.done} onClick={props.onDone}>
            完成
          </button>
        }
      />
      {isEmpty ? (
        <StatusView kind={loading ? 'loading' : 'empty'} message={loading ? '加载中..' : '暂无聊天记录'} />
      ) : (
        <div ref={scroller} className={css.scroller}>
          {loading && <LoadingSpinner kind="footer" />}
          <Virtualizer
            ref={rows}
            scrollRef={scroller}
            as={TappableRows}
            shift
            onScroll={(offset) => {
              if (offset <= NEAR_TOP && hasMore) void list.load()
            }}
          >
            {messages.map((message) => (
              <Row
                key={message.localId}
                message={message}
                chosen={chosen.has(message.localId)}
                onTap={() => list.toggle(message)}
              />
            ))}
          </Virtualizer>
        </div>
      )}
      {!isEmpty && (
        <footer className={css.bar}>
          <button type="button" data-all={list.allChosen} onClick={() => list.toggleAll()}>
            {list.allChosen ? '取消全选' : '全选'}
          </button>
        </footer>
      )}
    </div>
  )
}

function Row({ message, chosen, onTap }: { message: ChatMessage; chosen: boolean; onTap: () => void }) {
  const { sdkMessage, userInfo } = message
  const sender = userCache().describe(sdkMessage.senderUserId, userInfo.sender)
  return (
    <div className={css.row}>
      <Checkbox size={20} checked={chosen} onChange={onTap}>
        <AvatarView url={sender.headPic} size={40} />
        <span className={css.text}>
          <span className={css.who}>
            {sender.nickname || '用户'}
            <time>{formatEvidenceTime(sdkMessage.sentTime)}</time>
          </span>
          <Content message={message} />
        </span>
      </Checkbox>
    </div>
  )
}

function Content({ message }: { message: ChatMessage }) {
  const voice = contentOf(message, 'Audio')
  if (voice) {
    return (
      <span className={css.voice}>
        <Icon name="speaker" size={16} />
        {voice.duration}″
      </span>
    )
  }
  const picture = evidencePicture(message) || contentOf(message, 'Pic')?.localUrl
  if (picture) return <NetworkImageView url={pictureSource(picture)} width={70} height={70} radius={6} />
  return (
    <span className={css.words}>
      <EmojiText text={evidenceText(message) || message.summary || '[消息]'} />
    </span>
  )
}
