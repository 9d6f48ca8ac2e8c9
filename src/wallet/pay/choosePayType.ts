import type { PayChoices, PayType } from './PayOrder'

const chosenByHand: PayChoices = ['WXPayApp', 'AlipayApp']

/** Gives the offered way to pay. Calls `ask` to let the user choose if several are offered. */
export async function choosePayType(
  payTypes: string,
  ask: () => Promise<PayType | undefined>,
): Promise<PayType | undefined> {
  const offered = chosenByHand.filter((payType) => payTypes.includes(payType))
  return offered.length > 1 ? ask() : offered[0]
}
