import { type JsonMap, parseBool, parseJsonMap, parseString } from '~/core/json'
import type { ImMessage } from '~/platform/im'
import type { FailType } from './models/ChatMessage'

// What this device alone keeps with a message. Each of the first functions gives the entries for a change of
// the message's `localExtra`, where null removes one.

export const unsentMark = (needs: FailType | null): JsonMap => ({ MSG_FAIL_TYPE: needs })
export const animationMark = (started: boolean): JsonMap => ({ MSG_ANIMATION_STARTED: started })
/** Image messages don't tell how large the picture is. */
export const pictureSizeMark = (width: number, height: number): JsonMap => ({ PICTURE_SIZE: [width, height] })
/** Where a text of an AI companion can be heard. */
export const aiVoiceMark = (url: string): JsonMap => ({ MSG_AI_REMOTE_VOICE: url })

/** What is still to be done for a message that was not sent; without a mark only the sending. */
export function failTypeOf({ localExtra }: ImMessage): FailType {
  const mark = parseJsonMap(localExtra)?.MSG_FAIL_TYPE
  return mark === 'UPLOAD' || mark === 'WEB' ? mark : 'IM'
}

/** 0 when the picture has not been seen yet. */
export function pictureSizeOf({ localExtra }: ImMessage): [width: number, height: number] {
  const size = parseJsonMap(localExtra)?.PICTURE_SIZE
  const [width, height] = Array.isArray(size) ? size : []
  return typeof width === 'number' && typeof height === 'number' ? [width, height] : [0, 0]
}

/** Whether an animated emoji has been played. */
export function isAnimationStarted(localExtra: string): boolean {
  return parseBool(parseJsonMap(localExtra)?.MSG_ANIMATION_STARTED)
}

/** Where a text that the service has spoken can be heard; empty while it has not. */
export function aiVoiceUrlOf({ localExtra }: ImMessage): string {
  return parseString(parseJsonMap(localExtra)?.MSG_AI_REMOTE_VOICE)
}
