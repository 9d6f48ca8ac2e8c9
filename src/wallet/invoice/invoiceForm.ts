import type { ApplyInvoiceForm, InvoiceTitleType } from './invoiceApi'

const common = { name: '', eMail: '', contact: '' }
const ofCompany = {
  dutyParagraph: '',
  companyAddress: '',
  telephoneNumber: '',
  bankAccount: '',
  depositBank: '',
}
/** The fields of the form, before the user has typed anything. */
export const emptyFields = { ...common, ...ofCompany }
export type InvoiceFields = typeof emptyFields

const trimmed = <T extends object>(fields: InvoiceFields, names: T): T =>
  Object.fromEntries(
    Object.keys(names).map((name) => [name, fields[name as keyof InvoiceFields].trim()]),
  ) as T

/** Makes the request from the fields. A person's request has no company fields, even if they are filled in. */
export const invoiceForm = (titleType: InvoiceTitleType, fields: InvoiceFields): ApplyInvoiceForm => ({
  invoiceType: 'E_SIMPLE_INVOICE',
  titleType,
  ...trimmed(fields, common),
  ...(titleType === 'COMPANY' && trimmed(fields, ofCompany)),
})

/** Tells the user what is missing; null when the form can be sent. */
export function missingIn({ name, eMail, dutyParagraph }: ApplyInvoiceForm, money: number): string | null {
  if (!name) return '请输入抬头名称'
  if (!eMail) return '请输入电子邮箱'
  if (dutyParagraph === '') return '请输入公司税号'
  return money > 0 ? null : '当前暂无可开票金额'
}
