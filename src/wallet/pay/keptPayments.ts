import { KeptWork } from '~/core/KeptWork'
import { readStoredUserId } from '~/core/KeyValueStore'

/** How long a payment is remembered after its begin: the service has heard of it by then. */
const KEPT_MS = 5 * 60_000

/** A payment whose goods may still come. */
export interface KeptPayment {
  readonly id: string
  /** When it was begun, by the phone's clock. */
  readonly at: number
  /** The name of the kind of goods. */
  readonly goods: string
  /** How much the user owned when the goods had not come yet; null when nobody knows. */
  readonly owned: number | null
  /** Whether the money was taken, as far as is known. */
  readonly isPaid: boolean
}

/** The id of the payment that signs a plan which renews itself: nobody should have two on their way. */
export const contractId = () => `contract ${readStoredUserId()}`

const work = new KeptWork('payments', '支付记录保存失败')

/** Gives the payment as it is kept now; null when there is nothing left to wait for. */
async function readFresh(id: string): Promise<KeptPayment | null> {
  const kept = (await work.readAnew(id)) as KeptPayment | null
  // The clock may have run ahead at that time.
  return kept && Math.abs(Date.now() - kept.at) < KEPT_MS ? kept : null
}

/** The payments that are under way, for the next start: phones end the app while the payment app is in front. */
export const keptPayments = {
  /** Those of the logged-in user at the start. */
  mine: (): KeptPayment[] =>
    work.entries
      .filter((one) => one.userId === readStoredUserId())
      .map((one) => one as unknown as KeptPayment),

  keep: (payment: KeptPayment) => work.add({ ...payment, userId: readStoredUserId() }),
  remove: (id: string) => work.remove(id),

  /** Whether a window follows the payment, or would have if it hadn't been closed. */
  isUnderWay: async (id: string) => (await work.isTaken(id)) || (await readFresh(id)) !== null,

  /** Follows a payment from now on, once no other window does; null when there is nothing left to follow. */
  async takeOver(id: string): Promise<KeptPayment | null> {
    await work.takeTurn(id)
    const left = await readFresh(id)
    if (!left) await work.remove(id)
    return left
  },
}
