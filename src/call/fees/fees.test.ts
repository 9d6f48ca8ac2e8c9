import { expect, test } from 'vitest'
import { ensureCurrentPriceOption, FeeSettings, parseOptionList, withChosenFees } from './FeeSettings'

test('prices are read leniently, and never below one coin', () => {
  const given = [{ fee: 0, desc: '免费' }, 7, { fee: '5', desc: 3 }, { fee: 80 }]
  const read = [
    { fee: 5, desc: '3' },
    { fee: 80, desc: '' },
  ]
  expect(parseOptionList(given)).toEqual(read)
  expect([{}, '5', null].map(parseOptionList)).toEqual([[], [], []])
})

test('who has chosen no price asks the first one, and an old price can still be kept', () => {
  const voiceFeeDetailList = [{ fee: 30 }, { fee: 60 }]
  const settings = withChosenFees(
    FeeSettings.read({ voiceFee: 0, videoFee: 0, msgFee: 4, voiceFeeDetailList }),
  )
  expect([settings.voiceFee, settings.videoFee, settings.msgFee]).toEqual([30, 0, 4])
  const feesWith = (fee: number) =>
    ensureCurrentPriceOption(settings.voiceFeeDetailList, fee).map((option) => option.fee)
  expect([feesWith(45), feesWith(60), feesWith(0)]).toEqual([
    [45, 30, 60],
    [30, 60],
    [30, 60],
  ])
})
