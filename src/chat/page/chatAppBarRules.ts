import type { ChatUser } from '~/im/models/ChatUser'
import type { IntimateBean } from '~/im/models/IntimateBean'
import { withQuery } from '~/navigation/location'

/** The name of the animation that shows how much of the next intimacy level is reached. */
export function intimacyGauge({ intimateNum, nextIntimateNum }: IntimateBean): string {
  const percent = nextIntimateNum > 0 ? Math.trunc((intimateNum * 100) / nextIntimateNum) : 0
  const step = Math.min(Math.max(Math.ceil(percent / 20), 1), 5)
  return `assets/json/level_intimate_private_${step}.json`
}

/**
 * The address of the chat's settings. It brings the peer's name and portrait, which are shown until the settings have
 * loaded.
 */
export function chatSettingsPath(targetId: string, peer: ChatUser | undefined, nickname: string): string {
  return withQuery(`/chat-setting/${encodeURIComponent(targetId)}`, {
    nickname: (peer?.nickname ?? nickname).trim(),
    avatarUrl: (peer?.headPic ?? '').trim(),
  })
}
