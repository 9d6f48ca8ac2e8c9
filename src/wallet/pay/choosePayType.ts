import type { PayChoices, PayType } from './PayOrder'

const chosenByHand: PayChoices = ['WXPayApp', 'AlipayApp']

/** Gives the way to pay that the service offers. Where it offers several, `ask` lets the user choose among them. */
export async function choosePayType(
  payTypes: string,
  ask: (offered: readonly PayType[]) => Promise<PayType | undefined>,
): Promise<PayType | undefined> {
  const offered = chosenByHand.filter((payType) => payTypes.includes(payType))
  return offered.length > 1 ? ask(offered) : offered[0]
}
