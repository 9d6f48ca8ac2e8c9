import { readStoredUserId } from '~/core/KeyValueStore'
import { limit } from '~/core/limit'
import { answerOrBack } from '~/core/untilBack'
import { isNotOhosPlatform } from '~/platform/current'
import { log } from '~/platform/log'
import { ChannelError, NO_ANSWER, NOT_IMPLEMENTED } from '~/platform/Platform'
import { orderOnce } from './createOrderAndPay'
import { goodsOfUser, hasMoreGoods } from './goods'
import {
  askShop,
  type HarmonyProductType,
  productTypes,
  settle,
  settleAll,
  unfinishedPurchases,
} from './harmonyShop'
import { contractId } from './keptPayments'
import { OhosPurchaseResult } from './OhosPurchaseResult'
import { PAID_PENDING, UNKNOWN_RESULT } from './Payments'
import { payApi } from './payApi'
import type { Seller } from './Seller'
import { wordsOf } from './wordsOf'

/** How long to wait for the shop after the user's return. They may have left it to read the code of an SMS. */
const ANSWER_MS = 10_000

/** What a view tells of a purchase. */
interface HarmonyPurchaseResult {
  /** "pending" when the user has paid, or may have; `message` then says what comes next. */
  readonly status: 'success' | 'pending' | 'cancelled' | 'failed'
  readonly message: string
}

interface Product {
  readonly productId: string
  readonly productType?: HarmonyProductType
  readonly rechargeEntry: string
  readonly tplId: number
}

const failures: Readonly<Record<string, string>> = {
  product_owned: '该商品已购买过，若权益未到账请联系客服',
  system_error: '华为支付暂时不可用，请稍后重试',
}
export const MADE_GOOD = '检测到未完成订单，已为你补发，请稍后查看'

const failed = (message: string): HarmonyPurchaseResult => ({ status: 'failed', message })

/** Buys in HarmonyOS's shop, where a purchase stays unfinished until the service has delivered the goods. */
class HarmonyIap {
  /** Sends receipts for one purchase or repair at a time, since two at once would report the same purchase. */
  readonly #inTurn = limit(1)
  /** Ends when no view waits for the shop any more. */
  #awaited: Promise<unknown> = Promise.resolve()
  /** The orders that a repair has delivered and told the user of: the shop's answer may still come. */
  readonly #madeGood = new Set<string>()

  /** Buys for a view that sells. The view then shows the new balance and tells the user of it. */
  async payRecharge(seller: Seller, product: Product): Promise<void> {
    if (isNotOhosPlatform()) return seller.showMessage('当前平台不支持华为内购')
    if (product.productId === '') return seller.showMessage('商品 SKU 为空')
    if (product.tplId < 1) return seller.showMessage('充值模板 ID 无效')
    await orderOnce(
      seller,
      () => this.#order(seller, product),
      (orderNo) => {
        const paid = this.#pay(seller, orderNo, product)
        const closed = new Promise((end) => seller.signal.addEventListener('abort', end, { once: true }))
        this.#awaited = Promise.all([this.#awaited, Promise.race([paid, closed])])
        return paid
      },
    )
  }

  /** Gives the number of a new order; empty when the user has been told that there is none. */
  async #order(seller: Seller, { productId, rechargeEntry, tplId }: Product): Promise<string> {
    await askShop('queryEnvironmentStatus').catch((error) =>
      log.error('IAP 环境检查异常（继续尝试下单）: ', error),
    )
    const targetUserId = readStoredUserId()
    const orderNo = targetUserId
      ? await payApi
          .createHarmonyOrder({ targetUserId, productId, tplId, rechargeEntry })
          .then((order) => String(order.orderNo ?? ''))
      : ''
    if (!orderNo) seller.showMessage('创建订单失败')
    return orderNo
  }

  /** Lets the user pay in the shop. A late answer still counts, but the view doesn't wait for it. */
  async #pay(
    seller: Seller,
    orderNo: string,
    { productId, productType = 'consumable', tplId }: Product,
  ): Promise<void> {
    log(`拉起华为收银台 productId=${productId}, tplId=${tplId}, type=${productType}`)
    const answer = askShop('createPurchase', {
      orderNo,
      productId,
      productType: productTypes[productType],
    })
    const payment = seller.payments.begin(seller, productType === 'autoRenewable' ? contractId() : undefined)
    const told = this.#deliver(answer, productType).then(async ({ status, message }) => {
      if (status === 'success') {
        log(`华为内购充值成功 productId=${productId}`)
        return payment.onPaid()
      }
      if (status === 'pending') return payment.onUnclear(message)
      payment.onRefused(message)
      // The shop may have delivered what was paid for earlier.
      return seller.payments.look()
    })
    const hasAnswered = answer.then(
      () => true,
      () => true,
    )
    if (await answerOrBack(hasAnswered, ANSWER_MS)) return told
    // The shop may have taken the money all the same.
    const found = this.#inTurn(() => this.#compensate([productType]))
    void found.then(({ hasArrived }) => (hasArrived ? payment.onPaid() : undefined))
    void payment.onUnclear()
  }

  /** Delivers what the shop says that it has sold. Never rejects. */
  async #deliver(answer: Promise<unknown>, type: HarmonyProductType): Promise<HarmonyPurchaseResult> {
    let bought: OhosPurchaseResult
    try {
      bought = OhosPurchaseResult.read(await answer)
    } catch (error) {
      return this.#afterFailure(error, type)
    }
    // The user has paid now, so nothing below may be told as a failed payment.
    return this.#inTurn(async () => {
      if (this.#madeGood.delete(bought.purchaseOrderId)) return { status: 'pending', message: '' }
      if (await settle(bought)) return { status: 'success', message: '' }
      const settled = await settleAll(await unfinishedPurchases(type))
      return settled.includes(bought.purchaseOrderId)
        ? { status: 'success', message: '' }
        : { status: 'pending', message: PAID_PENDING }
    })
  }

  async #afterFailure(error: unknown, type: HarmonyProductType): Promise<HarmonyPurchaseResult> {
    const { code, message } = error instanceof ChannelError ? error : { code: '', message: '' }
    log.error(`华为内购失败: code=${code}`, error)
    if (code === NOT_IMPLEMENTED) return failed('当前平台不支持华为内购')
    if (isCancelError({ code, message })) return { status: 'cancelled', message: '已取消支付' }
    // The shop may have sold something in spite of the failure, now or earlier.
    const { hasSold, hasArrived } = await this.#inTurn(() => this.#compensate([type]))
    if (hasArrived) return failed(MADE_GOOD)
    // The shop's answer can't be read, the user is still paying, or what they have paid for comes later.
    const isUnclear = !code || code === NO_ANSWER || (code === 'system_error' && hasSold)
    if (isUnclear) return { status: 'pending', message: UNKNOWN_RESULT }
    return failed(failures[code] ?? (wordsOf(error) || '支付失败'))
  }

  /** Delivers what was paid for and never delivered. Gives the number of such purchases. */
  async compensateAll(): Promise<number> {
    if (isNotOhosPlatform()) return 0
    // What a view waits for is delivered and told there, not as an unfinished purchase.
    await this.#awaited
    const types = Object.keys(productTypes) as HarmonyProductType[]
    const { settled, hasArrived } = await this.#inTurn(() => this.#compensate(types))
    return hasArrived ? settled : 0
  }

  /**
   * Delivers unfinished purchases. Says how many, and whether the logged-in user has got something: the purchases may be
   * another user's, and the service may need a while. `hasSold` says whether the shop had any.
   */
  async #compensate(types: readonly HarmonyProductType[]) {
    const purchases: unknown[] = []
    for (const type of types) purchases.push(...(await unfinishedPurchases(type)))
    if (purchases.length === 0) return { settled: 0, hasArrived: false, hasSold: false }
    const before = await goodsOfUser()
    const settled = await settleAll(purchases)
    const now = await goodsOfUser()
    const hasArrived = settled.length > 0 && !(before && now && !hasMoreGoods(now, before))
    if (hasArrived) for (const orderId of settled) this.#madeGood.add(orderId)
    return { settled: settled.length, hasArrived, hasSold: true }
  }
}

export const harmonyIap = new HarmonyIap()

function isCancelError({ code, message }: Pick<ChannelError, 'code' | 'message'>): boolean {
  return /cancel/i.test(code) || /cancel|取消/i.test(message)
}
