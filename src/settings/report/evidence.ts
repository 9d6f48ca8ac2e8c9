import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { ReportEvidenceItem } from './reportApi'

/** The types of messages that can be evidence, each with its name in a report. */
const kinds: Readonly<Record<string, string>> = {
  Text: 'Text',
  Pic: 'Pic',
  Expression_Image: 'Pic',
  Audio: 'Audio',
  Gift: 'Gift',
  Expression_Animation: 'Text',
}

export const isEvidence = ({ type, sdkMessage }: ChatMessage): boolean =>
  sdkMessage !== null && Object.hasOwn(kinds, type)

/** Turns a message into the form in which the service's staff read it. */
export function toEvidenceItem(message: ChatMessage): ReportEvidenceItem {
  const { sdkMessage, type } = message
  return ReportEvidenceItem.make({
    userId: sdkMessage.senderUserId,
    content_type: gameOf(message)?.kind ?? kinds[type] ?? 'Text',
    content: evidenceText(message) || evidencePicture(message) || contentOf(message, 'Audio')?.remoteUrl,
    // The service reads "2026-05-12 08:00:00", which is how dates are written in Swedish.
    sendTime: new Date(sdkMessage.sentTime).toLocaleString('sv-SE'),
  })
}

/** Gives what a message says in words; empty for pictures and voices. */
export function evidenceText(message: ChatMessage): string {
  const gift = contentOf(message, 'Gift')
  if (gift) return `${gift.giftName}*${gift.count}`
  if (message.type === 'Expression_Animation') return `特权表情${gameOf(message)?.name ?? ''}`
  return typeof message.content === 'string' ? message.content : ''
}

export function evidencePicture(message: ChatMessage): string {
  const picture = contentOf(message, 'Pic')
  if (picture) return picture.remoteUrl || picture.thumbnailUrl
  return contentOf(message, 'Expression_Image')?.url ?? ''
}

function gameOf(message: ChatMessage): { kind: string; name: string } | null {
  const name = contentOf(message, 'Expression_Animation')?.name ?? ''
  // The service writes the word for dice in two ways.
  if (/[骰筛]子/.test(name)) return { kind: 'DiceGame', name: '[筛子]' }
  return name.includes('猜拳') ? { kind: 'FingerGame', name: '[猜拳]' } : null
}
