/** Matches a mainland mobile number that is written in digits only. */
const mobileNumberPattern = /^1[3-9]\d{9}$/
const smsCodePattern = /^\d{4}$/
export const MOBILE_LENGTH = 11
export const SMS_CODE_LENGTH = 4
/** The seconds between two SMS codes. */
export const RESEND_S = 60

export const isValidPhoneNumber = (text: string): boolean => mobileNumberPattern.test(text)
export const isValidSmsCode = (text: string): boolean => smsCodePattern.test(text)

export const digitsOnly = (text: string): string => text.replace(/\D/g, '')

/** The digits of a number, without the country code "+86". */
export const withoutCountryCode = (text: string): string => digitsOnly(text).replace(/^(?:00)?86(?=1)/, '')

/** The digits of a typed or pasted mobile number. */
export const mobileDigits = (text: string): string => withoutCountryCode(text).slice(0, MOBILE_LENGTH)

/** Writes a number in groups of 3, 4 and 4 digits: "138 0000 0001". */
export function formatPhoneNumber(text: string): string {
  const digits = digitsOnly(text)
  return [digits.slice(0, 3), digits.slice(3, 7), digits.slice(7)].filter(Boolean).join(' ')
}

/** Says what is wrong with a phone number, in words for the user; null when the number is valid. */
export function validatePhoneNumber(digits: string): string | null {
  if (digits === '') return '请输入手机号'
  if (digits.length !== MOBILE_LENGTH) return '手机号必须是11位'
  return mobileNumberPattern.test(digits) ? null : '请输入正确的手机号'
}

export function validateSmsCode(code: string): string | null {
  if (code === '') return '请输入验证码'
  if (code.length !== SMS_CODE_LENGTH) return '验证码必须是4位'
  return smsCodePattern.test(code) ? null : '验证码只能是数字'
}

export function validatePastedCode(text: string): string | null {
  if (text === '') return '剪贴板为空'
  if (!/^\d+$/.test(text)) return '复制的文本中应该全部为数字'
  return text.length > SMS_CODE_LENGTH ? '复制的数字超过4位' : null
}

/**
 * Gives the digits that a field holds after a change. Refused ones stay in sight until the next digit, or a pasted code,
 * begins anew. So does a whole code, which keyboards that suggest it write behind the digits that are there.
 */
export function typedDigits(text: string, before: string, refused: string): string {
  const digits = digitsOnly(text)
  const added = digits.startsWith(before) ? digits.slice(before.length) : ''
  return added.length === SMS_CODE_LENGTH || (added && before === refused) ? added : digits
}
