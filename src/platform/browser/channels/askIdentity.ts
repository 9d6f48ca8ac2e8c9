import type { OpenApp } from '../openApp'

/** The page's answer. "foreign" means that the code belongs to a question that this app never asked. */
interface IdentityAnswer {
  readonly result: 'agreed' | 'cancelled' | 'failed' | 'silent' | 'foreign' | 'otherNumber' | 'close'
  readonly code?: string
  /** The user's steps on the carrier's page, by the carrier's numbers. */
  readonly events?: readonly number[]
}

const pages = {
  weixin: { name: '微信', page: 'authorize.html' },
  alipay: { name: '支付宝', page: 'authorize.html' },
  huawei: { name: '华为账号', page: 'authorize.html' },
  carrier: { name: '本机号码登录', page: 'carrier.html' },
}

/**
 * Asks who the user is, on a page of the local service that plays WeChat, the carrier or the phone; null where there is
 * no such page.
 */
export async function askIdentity(
  openApp: OpenApp,
  app: keyof typeof pages,
  question: object = {},
): Promise<IdentityAnswer | null> {
  const opened = await openApp(pages[app], { ...question, app, from: document.title })
  if (!opened) return null
  return ((await opened.answer) as IdentityAnswer | null) ?? { result: 'cancelled' }
}
