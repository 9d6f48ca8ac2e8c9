import { useEffect } from 'react'
import { popupQueue } from '~/navigation/PopupQueue'
import { usePage } from '~/navigation/usePage'
import { codeOf } from '~/ui/dialogs/codeOf'
import { useWatch } from '~/ui/useWatch'
import { rebates } from './rebates'

/** Tells of the coins that came with somebody's gifts, in the chat with him: only there, and while the user sees it. */
export function useRebates(peerId: string): void {
  const { signal, covered } = usePage()
  const { rebate } = useWatch(rebates, (all) => ({ rebate: all.find(({ giverId }) => giverId === peerId) }))
  useEffect(() => {
    if (covered || !rebate) return
    const inSight = new AbortController()
    const show = async () => {
      const code = await codeOf(import('./RebateGiftDialog'))
      // It waits until the user comes back.
      if (!code || inSight.signal.aborted) return
      rebates().remove(rebate)
      await code.openRebateGiftDialog(rebate, signal)
    }
    popupQueue().enqueue({ order: 4, show })
    return () => inSight.abort()
  }, [covered, rebate, signal])
}
