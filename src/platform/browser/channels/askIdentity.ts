import type { OpenApp } from '../openApp'

/** What the page answers. "foreign": the code belongs to a question that this app never asked. */
interface IdentityAnswer {
  readonly result: 'agreed' | 'cancelled' | 'failed' | 'silent' | 'foreign' | 'otherNumber' | 'close'
  readonly code?: string
  /** What the user has done on the carrier's page, by its numbers. */
  readonly events?: readonly number[]
}

const pages = {
  weixin: { name: '微信', page: 'authorize.html' },
  alipay: { name: '支付宝', page: 'authorize.html' },
  huawei: { name: '华为账号', page: 'authorize.html' },
  carrier: { name: '本机号码登录', page: 'carrier.html' },
}

/** Pages of the local service stand in for all who can say who the user is; null where there are none. */
export async function askIdentity(
  openApp: OpenApp,
  app: keyof typeof pages,
  question: object = {},
): Promise<IdentityAnswer | null> {
  const opened = await openApp(pages[app], { ...question, app, from: document.title })
  if (!opened) return null
  return ((await opened.answer) as IdentityAnswer | null) ?? { result: 'cancelled' }
}
