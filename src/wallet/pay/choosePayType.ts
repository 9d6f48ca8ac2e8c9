import type { PayType } from './PayOrder'

const chosenByHand = ['WXPayApp', 'AlipayApp'] as const

/** The way to pay that is offered; where there are both, `ask` lets the user choose. */
export async function choosePayType(
  payTypes: string,
  ask: () => Promise<PayType | undefined>,
): Promise<PayType | undefined> {
  const offered = chosenByHand.filter((payType) => payTypes.includes(payType))
  return offered.length > 1 ? ask() : offered[0]
}
