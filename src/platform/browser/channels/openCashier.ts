import type { OpenApp } from '../openApp'

export interface CashierAnswer {
  /** "silent" means that the user has paid, but the app is not told. */
  readonly result: 'paid' | 'cancelled' | 'failed' | 'silent'
  /** The number of times that the app is told of the result. */
  readonly times: number
  /** The shop's receipt for a paid order. */
  readonly receipt?: string
}

const names = { wechat: '微信支付', alipay: '支付宝', huawei: '华为支付' }

/** Opens the page of the local service that stands in for all apps that take money; null when there is none. */
export async function openCashier(
  openApp: OpenApp,
  app: keyof typeof names,
  orderNo: string,
): Promise<{ answer: Promise<CashierAnswer> } | null> {
  const opened = await openApp(
    { name: names[app], page: 'cashier.html' },
    { app, orderNo, from: document.title },
  )
  const cancelled: CashierAnswer = { result: 'cancelled', times: 1 }
  return opened && { answer: opened.answer.then((answer) => (answer as CashierAnswer | null) ?? cancelled) }
}
