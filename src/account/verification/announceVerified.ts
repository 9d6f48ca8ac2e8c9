import { popupQueue } from '~/navigation/PopupQueue'

/** Tells that the user has passed a check; the service's notice that has asked for it closes. */
export function announceVerified(): void {
  const { verified } = popupQueue()
  verified.set(verified.state + 1)
}
