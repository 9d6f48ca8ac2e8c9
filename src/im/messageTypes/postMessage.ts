import { type RecordOf, record, text } from '~/core/record'
import { messageType } from './MessageType'

export const MsgDynamicBean = record('MsgDynamicBean', {
  dynamicId: text.strict(),
  coverUrl: text.strict(),
  content: text.strict(),
})
export type MsgDynamicBean = RecordOf<typeof MsgDynamicBean>

/** A shared post. */
export const postMessage = messageType(MsgDynamicBean, { summary: () => '[动态]', place: 'card' })
