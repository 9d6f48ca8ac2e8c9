import { isAbort } from '~/core/signals'
import { openWebView } from '~/media/public'
import { push } from '~/navigation/navigation'
import { post } from '~/net/endpoint'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { tellFailure } from '~/ui/feedback/errors'
import { layers } from '~/ui/layers'
import { showVipCenterSheet } from '~/wallet/public'
import { VisitorPermissionInfo } from './VisitorPermissionInfo'

const fetchVisitPermission = post('social/friend/relation/visitPermission', VisitorPermissionInfo)

/** Opens the list of visitors, or the sheet where the user can buy the right to see it. */
export async function checkVisitorPermission(page: AbortSignal, entry: string): Promise<void> {
  const { here } = layers
  try {
    const { hasPermission, exchangeVip, exchangeUrl } = await fetchVisitPermission({}, { signal: here })
    here.throwIfAborted()
    if (hasPermission) return void push('/visitor')
    if (exchangeVip && exchangeUrl) {
      const exchange = await showConfirmDialog('查看访客需开通会员，你已满足兑换会员的条件，可前往兑换', {
        title: '温馨提示',
        confirmText: '兑换会员',
        cancelText: '花钱购买',
        verticalButtons: false,
        signal: page,
      })
      if (exchange === undefined || page.aborted) return
      if (exchange) return void openWebView(exchangeUrl, { title: '兑换会员' })
    }
    void showVipCenterSheet({ targetIndex: 'VipVisitor', type: entry })
  } catch (error) {
    if (!isAbort(error)) tellFailure(error, '访客权限校验失败，请稍后重试')
  }
}
