import { expect, test } from 'vitest'
import { firstWishes, missingIn, wishesToSend } from './chosenWishes'
import { MarriageCalculateResult, MarriageChooseInfo } from './fateApi'
import { cropFatePoster } from './fateSharePoster'

const option = (detailCode: string) => ({ detailCode, detailDesc: detailCode, select: 'True' })
const { types } = MarriageChooseInfo.read({
  types: [
    { desc: '年龄', parameter: 'age', defaultCode: 2, detailList: [option('1'), option('2')] },
    { desc: '性格', parameter: '', detailList: [option('1')] },
    { desc: '收入', parameter: 'income', defaultCode: '9', detailList: [option('1')] },
  ],
})

test('the answers of before stand, and what is missing is told', () => {
  const wishes = firstWishes(types)
  expect(wishes).toEqual(['2', null, null])
  expect([missingIn(wishes, true), missingIn(wishes, false), missingIn([null, null], false)]).toEqual([
    '还有信息未填写，无法提交资料',
    null,
    '请选择要修改的条件',
  ])
  expect(wishesToSend(types, ['1', '1', null])).toEqual({ age: '1' })
})

test('a result without a person, or with broken lists, is one all the same', () => {
  const result = MarriageCalculateResult.read({ friendUser: '', user: 5, commonList: 'x', marriageIndex: 92 })
  expect(result).toMatchObject({ friendUser: null, commonList: [], marriageIndex: '92' })
  expect(result.user.userId).toBe(0)
})

test('a post gets the poster without its QR code', () => {
  expect(cropFatePoster({ width: 290, height: 450, paint() {} }).height).toBe(350)
})
