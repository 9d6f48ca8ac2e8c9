import { useEffect, useState } from 'react'
import { dayInChina, dayText } from '~/core/calendar'
import { KeyValueStore } from '~/core/KeyValueStore'
import { serviceNow } from '~/core/serviceClock'
import { popupQueue } from '~/navigation/PopupQueue'
import { showIntimacyCalendarSheet } from '~/social/public'
import { useWatch } from '~/ui/useWatch'
import type { ChatDetailNotifier } from '../state/ChatDetailNotifier'

/**
 * Shows two close friends their calendar once their chat has opened, once a day. Two who become close while they chat see
 * it the next time: it would lie over what is being written.
 */
export function useDailyCalendar(chat: ChatDetailNotifier, isSettled: boolean, signal: AbortSignal): void {
  const areCp = useWatch(chat, ({ detail }) => detail?.cp)
  const [wereCp, setWereCp] = useState(areCp)
  if (wereCp === undefined && areCp !== undefined) setWereCp(areCp)
  useEffect(() => {
    const friendId = chat.targetIdNumber
    const store = KeyValueStore.current
    if (!isSettled || !wereCp || !friendId || !store.isOpen) return
    const key = `AutoClock-${friendId}`
    const today = dayText(dayInChina(serviceNow())).replaceAll('-', '.')
    if (store.readString(key) === today) return
    // The calendar waits its turn, since the chat may just be showing something else.
    const show = () => showIntimacyCalendarSheet(friendId, signal, () => void store.write(key, today))
    popupQueue().enqueue({ order: 5, show })
  }, [isSettled, wereCp, chat, signal])
}
