import { parseDecimal } from '~/core/json'
import { openWebView } from '~/media/public'
import { handleTouchAction, type TouchAction } from '~/navigation/handleTouchAction'
import { openPersonalHome } from '~/profile/public'

/** Runs a banner's action. Banners have names of their own for web pages and people. */
export function dispatchBannerAction(banner: TouchAction): void {
  const [type, value] = [banner.touchType.trim(), banner.touchValue.trim()]
  if (type === '' || value === '') return
  if (type === 'ACTION_URL' || type === 'Url') void openWebView(value)
  else if (type === 'ACTION_USER' || type === 'User') {
    const userId = parseDecimal(value)
    if (userId !== null) void openPersonalHome(userId)
  } else handleTouchAction(type, value)
}
