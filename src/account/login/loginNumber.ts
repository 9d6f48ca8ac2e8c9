import { KeyValueStore } from '~/core/KeyValueStore'
import { mobileDigits } from './phoneRules'

const KEY = 'phone_login_cache'

/** The number that the login page proposes; "" for none. */
export const readLoginNumber = (): string => mobileDigits(KeyValueStore.current.readString(KEY) ?? '')

export const keepLoginNumber = (phone: string): Promise<unknown> => KeyValueStore.current.write(KEY, phone)
