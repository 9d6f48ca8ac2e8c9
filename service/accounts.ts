/** The code that every phone number gets by SMS. */
export const SMS_CODE = '1234'

/** Phone numbers whose login is refused; any other valid number logs in, a new one as a new user. */
const triggers = {
  '13800001113': 'banned',
  '13800001114': 'cancelling',
} as const

export function triggerOfPhone(phone: string): 'banned' | 'cancelling' | null {
  return Object.hasOwn(triggers, phone) ? triggers[phone as keyof typeof triggers] : null
}
