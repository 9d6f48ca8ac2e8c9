import { IntimacyLevelBadge } from '~/im/views/IntimacyLevelBadge'
import { formatChatTime } from '~/im/views/timeTexts'
import { cutText, formatCallDuration } from '~/ui/helpers/text'
import { Asset, assetUrl } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { useLongPress } from '~/ui/useLongPress'
import css from './CallRecordRow.module.css'
import type { SingleCallRecord } from './SingleCallRecord'

const NAME_LENGTH = 8

export function shortName(name: string): string {
  const short = cutText(name, NAME_LENGTH)
  return short === name ? name : `${short}…`
}

export const callResultText = ({ callLogType, duration }: SingleCallRecord): string =>
  `[${duration < 1 ? callLogType : `${callLogType} ${formatCallDuration(duration)}`}]`

interface Props {
  record: SingleCallRecord
  onTap: () => void
  onLongPress: () => void
  onCall: () => void
}

export function CallRecordRow({ record, onTap, onLongPress, onCall }: Props) {
  const press = useLongPress(onLongPress)
  const video = record.callType === 'Video'
  return (
    <div className={css.row} {...press}>
      <span className={css.portrait}>
        <AvatarView url={record.friendHeadPic} size={50} radius={14} />
      </span>
      <button type="button" className={css.body} onClick={onTap}>
        <span className={css.line}>
          <b className={css.name}>{shortName(record.friendName)}</b>
          <IntimacyLevelBadge level={record.intimateLevel} />
          <time className={css.time}>{formatChatTime(record.createTime)}</time>
        </span>
        <span className={css.line}>
          {callResultText(record)}
          {record.hasCaller && (
            <Asset name="assets/images/message/icon_record_call.png" width={16} height={16} label="呼出" />
          )}
        </span>
      </button>
      <button type="button" className={css.call} onClick={onCall}>
        <span
          className={css.sign}
          style={{
            maskImage: `url(${assetUrl(`assets/images/message/icon_record_${video ? 'video' : 'audio'}.png`)})`,
          }}
        />
        {video ? '视频' : '语音'}
      </button>
    </div>
  )
}
