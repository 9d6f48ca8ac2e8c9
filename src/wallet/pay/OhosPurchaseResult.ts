import { int, maybe, type RecordOf, record, secret, text } from '~/core/record'

/** A purchase in HarmonyOS's shop. */
export const OhosPurchaseResult = record('OhosPurchaseResult', {
  /** Receipts signed by the shop. The service delivers the goods for either of the two. */
  jwsPurchaseOrder: maybe(secret(text())),
  jwsSubscriptionStatus: maybe(secret(text())),
  productType: int(),
  purchaseToken: secret(text()),
  purchaseOrderId: text(),
})
export type OhosPurchaseResult = RecordOf<typeof OhosPurchaseResult>
