import { type ChatUser, MsgStyle } from '~/im/models/ChatUser'

export const BUBBLE_LEVEL = 8
export const SIGN_LEVEL = 15

/**
 * What the chat of two close people looks like: from a level on it has bubbles of its own, later also a sign at the
 * portraits.
 */
export function closeLook(level: number): Partial<Pick<ChatUser, 'msgStyle' | 'cpIcon'>> {
  return {
    ...(level >= BUBBLE_LEVEL && {
      msgStyle: MsgStyle.make({ bg: 'intimacy/bubble', textColor: '#FFFFFF', iconType: 'White' }),
    }),
    ...(level >= SIGN_LEVEL && { cpIcon: 'intimacy/pair.svg' }),
  }
}
