import { parseDecimal } from '~/core/json'
import { openPersonalHome } from '~/profile/public'

/** Nothing happens while the service has not told the user's id. */
export function openOwnHome(userId = ''): void {
  const id = parseDecimal(userId)
  if (id !== null && id > 0) void openPersonalHome(id)
}
