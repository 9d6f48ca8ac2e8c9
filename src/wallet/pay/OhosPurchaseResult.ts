import { int, maybe, type RecordOf, record, secret, text } from '~/core/record'

/** What the shop of HarmonyOS has sold. */
export const OhosPurchaseResult = record('OhosPurchaseResult', {
  /** Signed by the shop: for one of these the service gives what was bought. */
  jwsPurchaseOrder: maybe(secret(text())),
  jwsSubscriptionStatus: maybe(secret(text())),
  productType: int(),
  purchaseToken: secret(text()),
  purchaseOrderId: text(),
})
export type OhosPurchaseResult = RecordOf<typeof OhosPurchaseResult>
