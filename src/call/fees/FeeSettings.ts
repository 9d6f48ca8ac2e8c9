import { isJsonMap } from '~/core/json'
import { flag, int, type Kind, list, type RecordOf, record, text } from '~/core/record'

/** A price that the user may choose. */
export const PriceOption = record('PriceOption', { fee: int(), desc: text() })
export type PriceOption = RecordOf<typeof PriceOption>

export function parseOptionList(value: unknown): PriceOption[] {
  if (!Array.isArray(value)) return []
  return value
    .filter(isJsonMap)
    .map(PriceOption.read)
    .filter(({ fee }) => fee >= 1)
}
const options: Kind<readonly PriceOption[]> = { ...list(PriceOption), read: parseOptionList }

/** The prices that others pay to the user, in coins for a message or a minute, and whether they may call. */
export const FeeSettings = record('FeeSettings', {
  voiceAnswer: flag(),
  videoAnswer: flag(),
  msgFee: int(),
  voiceFee: int(),
  videoFee: int(),
  msgFeeDetailList: options,
  voiceFeeDetailList: options,
  videoFeeDetailList: options,
  /** The address of a web page that tells how to unlock more prices; "" when there is none. */
  exchangeUrl: text(),
})
export type FeeSettings = RecordOf<typeof FeeSettings>

/** Puts in the first option where the user has never chosen a price. */
export function withChosenFees(settings: FeeSettings): FeeSettings {
  const feeOf = (fee: number, options: readonly PriceOption[]) => (fee < 1 ? (options[0]?.fee ?? 0) : fee)
  return {
    ...settings,
    msgFee: feeOf(settings.msgFee, settings.msgFeeDetailList),
    voiceFee: feeOf(settings.voiceFee, settings.voiceFeeDetailList),
    videoFee: feeOf(settings.videoFee, settings.videoFeeDetailList),
  }
}

/** Adds the present price to the options, when it is no longer offered. */
export function ensureCurrentPriceOption(options: readonly PriceOption[], current: number) {
  const isThere = current <= 0 || options.some(({ fee }) => fee === current)
  return isThere ? options : [PriceOption.make({ fee: current }), ...options]
}
