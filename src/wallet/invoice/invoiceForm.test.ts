import { expect, test } from 'vitest'
import type { InvoiceTitleType } from './invoiceApi'
import { emptyFields, type InvoiceFields, invoiceForm, missingIn } from './invoiceForm'

const person = { name: ' 林晚 ', eMail: 'a@b.cn ' }

test.each<[InvoiceTitleType, Partial<InvoiceFields>, number, string | null]>([
  ['PERSON', { name: '  ' }, 58, '请输入抬头名称'],
  ['PERSON', { name: '林晚', eMail: ' ' }, 58, '请输入电子邮箱'],
  ['COMPANY', { name: '暖屿' }, 58, '请输入电子邮箱'],
  ['COMPANY', person, 58, '请输入公司税号'],
  ['PERSON', person, 0, '当前暂无可开票金额'],
  ['PERSON', person, 58, null],
  ['COMPANY', { ...person, dutyParagraph: '91' }, 0.5, null],
])('%s %j over %s yuan: %s', (titleType, fields, money, missing) => {
  expect(missingIn(invoiceForm(titleType, { ...emptyFields, ...fields }), money)).toBe(missing)
})

test('a person sends nothing of a company, a company also what it has left open', () => {
  const fields = { ...emptyFields, ...person, dutyParagraph: '91', bankAccount: ' 622 ' }
  const common = { invoiceType: 'E_SIMPLE_INVOICE', name: '林晚', eMail: 'a@b.cn', contact: '' }
  expect(invoiceForm('PERSON', fields)).toEqual({ ...common, titleType: 'PERSON' })
  expect(invoiceForm('COMPANY', fields)).toEqual({
    ...common,
    titleType: 'COMPANY',
    dutyParagraph: '91',
    companyAddress: '',
    telephoneNumber: '',
    bankAccount: '622',
    depositBank: '',
  })
})
