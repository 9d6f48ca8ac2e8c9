import { BANNED_PHONE, DELETED_PHONE } from '../../accounts'
import { demoAccounts } from '../../people/people'

interface Elsewhere {
  readonly account: string
  readonly name: string
  /** The phone number of the user who has the account from the start. */
  readonly phone?: string
}

/** The accounts that somebody can have in WeChat and Alipay; the first is the one on this phone. */
export const messengerAccounts: readonly Elsewhere[] = [
  { account: 'breeze', name: '海边的风' },
  { account: 'xiaoman', name: '小满爱画画', phone: demoAccounts[0].phone },
  { account: 'hill', name: '山那边' },
  { account: 'banned', name: '被封禁的人', phone: BANNED_PHONE },
  { account: 'deleted', name: '想离开的人', phone: DELETED_PHONE },
]

/** The numbers that this phone's card or account can have; the first is the one in the phone. */
export const phoneNumbers: readonly Elsewhere[] = [
  ...demoAccounts.map(({ phone, nickname }) => ({ phone, name: nickname })),
  { phone: '13700000000', name: '新用户' },
  { phone: BANNED_PHONE, name: '已封禁' },
  { phone: DELETED_PHONE, name: '注销中' },
].map((one) => ({ ...one, account: one.phone }))
