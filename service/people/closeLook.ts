import { type ChatUser, MsgStyle } from '~/im/models/ChatUser'

export const BUBBLE_LEVEL = 8
export const SIGN_LEVEL = 15

/** What two people have in their chat once they are close: bubbles of their own, later a sign at their portraits. */
export function closeLook(level: number): Partial<Pick<ChatUser, 'msgStyle' | 'cpIcon'>> {
  return {
    ...(level >= BUBBLE_LEVEL && {
      msgStyle: MsgStyle.make({ bg: 'intimacy/bubble', textColor: '#FFFFFF', iconType: 'White' }),
    }),
    ...(level >= SIGN_LEVEL && { cpIcon: 'intimacy/pair.svg' }),
  }
}
