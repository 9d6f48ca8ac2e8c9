import { type JsonMap, parseBool, parseJsonMap, parseString } from '~/core/json'
import type { ImMessage } from '~/platform/im'
import type { FailType } from './models/ChatMessage'

// Marks that only this device keeps with a message. The first functions make the entries for a change of the message's
// `localExtra`, where null removes an entry.

export const unsentMark = (needs: FailType | null): JsonMap => ({ MSG_FAIL_TYPE: needs })
export const animationMark = (started: boolean): JsonMap => ({ MSG_ANIMATION_STARTED: started })
/** Keeps the size of a picture, which image messages don't tell. */
export const pictureSizeMark = (width: number, height: number): JsonMap => ({ PICTURE_SIZE: [width, height] })
/** Keeps the address of the voice that speaks an AI companion's text. */
export const aiVoiceMark = (url: string): JsonMap => ({ MSG_AI_REMOTE_VOICE: url })

/** The step with which an unsent message has to go on; without a mark it only has to be sent. */
export function failTypeOf({ localExtra }: ImMessage): FailType {
  const mark = parseJsonMap(localExtra)?.MSG_FAIL_TYPE
  return mark === 'UPLOAD' || mark === 'WEB' ? mark : 'IM'
}

/** The size of a message's picture; 0 and 0 until the picture has been seen. */
export function pictureSizeOf({ localExtra }: ImMessage): [width: number, height: number] {
  const size = parseJsonMap(localExtra)?.PICTURE_SIZE
  const [width, height] = Array.isArray(size) ? size : []
  return typeof width === 'number' && typeof height === 'number' ? [width, height] : [0, 0]
}

/** Whether an animated emoji has been played. */
export function isAnimationStarted(localExtra: string): boolean {
  return parseBool(parseJsonMap(localExtra)?.MSG_ANIMATION_STARTED)
}

/** The address of the voice that speaks a text; "" when the service has not spoken it yet. */
export function aiVoiceUrlOf({ localExtra }: ImMessage): string {
  return parseString(parseJsonMap(localExtra)?.MSG_AI_REMOTE_VOICE)
}
