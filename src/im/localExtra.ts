import { type JsonMap, parseBool, parseJsonMap, parseString } from '~/core/json'
import type { ImMessage } from '~/platform/im'
import { imManager } from './connection/IMManager'
import type { FailType } from './models/ChatMessage'

// What this device alone keeps with a message.

/** Why a message was not sent; null once it was after all. */
export function storeFailType(message: ImMessage, failType: FailType | null): Promise<void> {
  return storeLocally(message, { MSG_FAIL_TYPE: failType })
}

export function markAnimationStarted(message: ImMessage, started: boolean): Promise<void> {
  return storeLocally(message, { MSG_ANIMATION_STARTED: started })
}

/** How large a picture is: image messages don't tell. */
export function storePictureSize(message: ImMessage, width: number, height: number): Promise<void> {
  return storeLocally(message, { PICTURE_SIZE: [width, height] })
}

async function storeLocally(message: ImMessage, fields: JsonMap): Promise<void> {
  const all = Object.entries({ ...parseJsonMap(message.localExtra), ...fields })
  message.localExtra = JSON.stringify(Object.fromEntries(all.filter(([, value]) => value !== null)))
  if (message.id >= 1) await imManager.updateMessageLocalExtra(message.id, message.localExtra)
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
