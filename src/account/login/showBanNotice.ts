import { isWebAddress } from '~/core/isWebAddress'
import { parseString } from '~/core/json'
import { openWebView } from '~/media/public'
import type { ApiError } from '~/net/ApiError'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'

/** Tells the user why their account is banned, and leads to the customer service when the ban can be appealed. */
export async function showBanNotice({ message, data }: ApiError, page: AbortSignal): Promise<void> {
  const customerUrl = parseString(data?.customerUrl).trim()
  const canAppeal = isWebAddress(customerUrl)
  const appeal = await showConfirmDialog(message, {
    title: '账号已被封禁',
    confirmText: canAppeal ? '联系客服' : '我知道了',
    cancelText: canAppeal ? '我知道了' : '',
    signal: page,
  })
  if (appeal && canAppeal) void openWebView(customerUrl, { title: '联系客服' })
}
