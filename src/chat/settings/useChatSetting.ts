import { useEffect, useState } from 'react'
import { moments } from '~/core/moments'
import { latest } from '~/core/signals'
import { usePage, usePageShown } from '~/navigation/usePage'
import { log } from '~/platform/log'
import { useMoments } from '~/ui/useMoments'
import { chatApi } from '../chatApi'
import type { ChatSettingDetailInfo } from '../models/ChatSettingDetailInfo'

interface ChatSetting {
  /** The settings; null until the service has answered. */
  readonly detail: ChatSettingDetailInfo | null
  readonly isBlack: boolean
  /** Shows at once that the person is blocked or unblocked, after the service has taken the change. */
  blackChanged(isBlack: boolean): void
}

/**
 * The user's settings for the chat with somebody. They are loaded again when another page has closed: the person may
 * have been blocked there.
 */
export function useChatSetting(friendId: number): ChatSetting {
  const { signal } = usePage()
  const [detail, setDetail] = useState<ChatSettingDetailInfo | null>(null)
  const [isBlack, setIsBlack] = useState(false)
  const [load] = useState(() => {
    const loads = latest(signal)
    return async () => {
      if (friendId < 1) return
      const current = loads.next()
      try {
        const answer = await chatApi.detail({ targetUserId: friendId }, { signal: current })
        if (current.aborted) return
        setDetail(answer)
        setIsBlack(answer.blacklistSign)
      } catch (error) {
        if (!current.aborted) log.error('加载聊天设置失败: ', error)
      }
    }
  })
  useEffect(() => void load(), [load])
  useMoments([moments.networkBack], load)
  usePageShown(() => void load())
  const blackChanged = (isBlack: boolean) => {
    setIsBlack(isBlack)
    // An answer that is on its way may be older than the change, so the settings are loaded again.
    void load()
  }
  return { detail, isBlack, blackChanged }
}
