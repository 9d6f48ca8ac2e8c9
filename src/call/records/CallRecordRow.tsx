import type { CSSProperties } from 'react'
import { PersonRow } from '~/im/views/PersonRow'
import { formatChatTime } from '~/im/views/timeTexts'
import { formatCallDuration, shortText } from '~/ui/helpers/text'
import { Asset, assetUrl } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { TimeText } from '~/ui/TimeText'
import css from './CallRecordRow.module.css'
import type { SingleCallRecord } from './SingleCallRecord'

const NAME_LENGTH = 8

export const callResultText = ({ callLogType, duration }: SingleCallRecord): string =>
  `[${duration < 1 ? callLogType : `${callLogType} ${formatCallDuration(duration)}`}]`

interface Props {
  record: SingleCallRecord
  onTap: () => void
  onLongPress: () => void
  onCall: () => void
}

export function CallRecordRow({ record, onTap, onLongPress, onCall }: Props) {
  const video = record.callType === 'Video'
  const icon = assetUrl(`assets/images/message/icon_record_${video ? 'video' : 'audio'}.png`)
  return (
    <PersonRow
      portrait={
        <span className={css.portrait}>
          <AvatarView
            url={record.friendHeadPic}
            size={50}
            radius={record.headFrame ? undefined : 14}
            frame={record.headFrame}
          />
        </span>
      }
      name={shortText(record.friendName, NAME_LENGTH)}
      level={record.intimateLevel}
      time={<TimeText at={(now) => formatChatTime(record.createTime, { now })} />}
      onTap={onTap}
      onLongPress={onLongPress}
      button={
        <button type="button" className={css.call} onClick={onCall}>
          <span className={css.icon} style={{ '--icon': `url(${icon})` } as CSSProperties} />
          {video ? '视频' : '语音'}
        </button>
      }
    >
      {callResultText(record)}
      {record.hasCaller && (
        <Asset name="assets/images/message/icon_record_call.png" width={16} height={16} label="呼出" />
      )}
    </PersonRow>
  )
}
