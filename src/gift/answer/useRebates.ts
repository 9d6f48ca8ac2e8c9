import { useEffect } from 'react'
import { popupQueue } from '~/navigation/PopupQueue'
import { usePage } from '~/navigation/usePage'
import { codeOf } from '~/ui/dialogs/codeOf'
import { useWatch } from '~/ui/useWatch'
import { rebates } from './rebates'

/** Tells of the coins that came with gifts, in the chat with the giver, and only while the user sees that chat. */
export function useRebates(peerId: string): void {
  const { signal, covered } = usePage()
  const { rebate } = useWatch(rebates, (all) => ({ rebate: all.find(({ giverId }) => giverId === peerId) }))
  useEffect(() => {
    if (covered || !rebate) return
    const inSight = new AbortController()
    const show = async () => {
      const code = await codeOf(import('./RebateGiftDialog'))
      // The user has left the chat while the code was loading: the rebate waits until they come back.
      if (!code || inSight.signal.aborted) return
      rebates().remove(rebate)
      await code.openRebateGiftDialog(rebate, signal)
    }
    popupQueue().enqueue({ order: 4, show })
    return () => inSight.abort()
  }, [covered, rebate, signal])
}
