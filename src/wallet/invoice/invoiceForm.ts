import type { ApplyInvoiceForm, InvoiceTitleType } from './invoiceApi'

const common = { name: '', eMail: '', contact: '' }
const ofCompany = {
  dutyParagraph: '',
  companyAddress: '',
  telephoneNumber: '',
  bankAccount: '',
  depositBank: '',
}
/** What the user has typed. */
export const emptyFields = { ...common, ...ofCompany }
export type InvoiceFields = typeof emptyFields

const trimmed = <T extends object>(fields: InvoiceFields, names: T): T =>
  Object.fromEntries(
    Object.keys(names).map((name) => [name, fields[name as keyof InvoiceFields].trim()]),
  ) as T

/** What is sent: of a person nothing that belongs to a company, even when it was typed. */
export const invoiceForm = (titleType: InvoiceTitleType, fields: InvoiceFields): ApplyInvoiceForm => ({
  invoiceType: 'E_SIMPLE_INVOICE',
  titleType,
  ...trimmed(fields, common),
  ...(titleType === 'COMPANY' && trimmed(fields, ofCompany)),
})

/** What is missing, in the words for the user; null when the form can be sent. */
export function missingIn({ name, eMail, dutyParagraph }: ApplyInvoiceForm, money: number): string | null {
  if (!name) return '请输入抬头名称'
  if (!eMail) return '请输入电子邮箱'
  if (dutyParagraph === '') return '请输入公司税号'
  return money > 0 ? null : '当前暂无可开票金额'
}
