/** The code that every phone number gets by SMS. */
export const SMS_CODE = '1234'

/** Phone numbers whose logins are refused; any other valid number logs in, a new one as a new user. */
export const BANNED_PHONE = '13800001113'
export const DELETED_PHONE = '13800001114'
