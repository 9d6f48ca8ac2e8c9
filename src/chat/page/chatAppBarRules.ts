import type { ChatUser } from '~/im/models/ChatUser'
import type { IntimateBean } from '~/im/models/IntimateBean'
import { withQuery } from '~/navigation/location'

/** The animation that shows how much of the next intimacy level is reached. */
export function intimacyGauge({ intimateNum, nextIntimateNum }: IntimateBean): string {
  const percent = nextIntimateNum > 0 ? Math.trunc((intimateNum * 100) / nextIntimateNum) : 0
  const step = Math.min(Math.max(Math.ceil(percent / 20), 1), 5)
  return `assets/json/level_intimate_private_${step}.json`
}

/** The settings show whose chat it is before they have been loaded. */
export function chatSettingsPath(targetId: string, peer: ChatUser | undefined, nickname: string): string {
  return withQuery(`/chat-setting/${encodeURIComponent(targetId)}`, {
    nickname: (peer?.nickname ?? nickname).trim(),
    avatarUrl: (peer?.headPic ?? '').trim(),
  })
}
