import type { Channel } from './Channel'

export const alipayCycle: Channel = () => ({ isAlipayInstalled: () => false })
