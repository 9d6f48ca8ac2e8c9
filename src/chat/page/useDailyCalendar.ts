import { useEffect } from 'react'
import { dayText } from '~/core/calendar'
import { KeyValueStore } from '~/core/KeyValueStore'
import { popupQueue } from '~/navigation/PopupQueue'
import { showIntimacyCalendarSheet } from '~/social/public'
import { useWatch } from '~/ui/useWatch'
import type { ChatDetailNotifier } from '../state/ChatDetailNotifier'

/** Shows two close friends their calendar once their chat has opened, once a day. */
export function useDailyCalendar(chat: ChatDetailNotifier, isSettled: boolean, signal: AbortSignal): void {
  const areCp = useWatch(chat, ({ detail }) => detail?.cp ?? false)
  useEffect(() => {
    const friendId = chat.targetIdNumber
    const store = KeyValueStore.current
    if (!isSettled || !areCp || !friendId || !store.isOpen) return
    const key = `AutoClock-${friendId}`
    const today = dayText(new Date()).replaceAll('-', '.')
    if (store.readString(key) === today) return
    // The calendar waits its turn, since the chat may just be showing something else.
    const show = () => showIntimacyCalendarSheet(friendId, signal, () => void store.write(key, today))
    popupQueue().enqueue({ order: 5, show })
  }, [isSettled, areCp, chat, signal])
}
