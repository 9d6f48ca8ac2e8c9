import type { ChatCallRecordBean } from '~/im/messageTypes/callRecordMessage'
import { formatCallDuration } from '~/ui/helpers/text'

const results: Readonly<Record<string, string>> = {
  RECEIVE_REFUSE: '对方已拒绝',
  MINE_REFUSE: '已拒绝',
  RECEIVE_NOT_ACCEPT: '对方未应答',
  RECEIVE_BUSY: '对方忙',
}

/** The words for a call's end in its record in the chat. */
export function callRecordText({ type, callType, duration }: ChatCallRecordBean, own: boolean): string {
  if (type === 'CANCEL') return own ? '已取消' : '对方已取消'
  const result = Object.hasOwn(results, type) ? results[type] : null
  if (result) return result
  if (type !== 'CONMMUNICATION_FINISH' && duration < 1) return '已取消'
  return `${callType === 'Video' ? '视频时长' : '通话时长'} ${formatCallDuration(duration)}`
}
