import { BANNED_PHONE, DELETED_PHONE } from '../../accounts'
import { demoAccounts } from '../../people/people'

interface Elsewhere {
  readonly account: string
  readonly name: string
  /** The user whom the account belongs to from the start. */
  readonly phone?: string
}

/** Whom somebody can be in WeChat and Alipay; the phone's user is the first one. */
export const messengerAccounts: readonly Elsewhere[] = [
  { account: 'breeze', name: '海边的风' },
  { account: 'xiaoman', name: '小满爱画画', phone: demoAccounts[0].phone },
  { account: 'hill', name: '山那边' },
  { account: 'banned', name: '被封禁的人', phone: BANNED_PHONE },
  { account: 'deleted', name: '想离开的人', phone: DELETED_PHONE },
]

/** The numbers that a card of this phone, or its own account, can have; the first one is in the phone. */
export const phoneNumbers: readonly Elsewhere[] = [
  ...demoAccounts.map(({ phone, nickname }) => ({ phone, name: nickname })),
  { phone: '13700000000', name: '新用户' },
  { phone: BANNED_PHONE, name: '已封禁' },
  { phone: DELETED_PHONE, name: '注销中' },
].map((one) => ({ ...one, account: one.phone }))
