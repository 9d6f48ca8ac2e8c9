import { parseDecimal } from '~/core/json'
import { openPersonalHome } from '~/profile/public'

/** Opens the user's own home page; does nothing while the service hasn't told the user's id. */
export function openOwnHome(userId = ''): void {
  const id = parseDecimal(userId)
  if (id !== null && id > 0) void openPersonalHome(id)
}
