import { type RecordOf, real, record } from '~/core/record'
import { ApiError } from '~/net/ApiError'
import { post } from '~/net/endpoint'

export const InvoiceInfoBean = record('InvoiceInfoBean', {
  /** The sum in yuan that the user has paid since the last invoice. */
  money: real.strict(),
})
export type InvoiceInfoBean = RecordOf<typeof InvoiceInfoBean>

export type InvoiceTitleType = 'PERSON' | 'COMPANY'

export interface ApplyInvoiceForm {
  readonly invoiceType: 'E_SIMPLE_INVOICE'
  readonly titleType: InvoiceTitleType
  readonly name: string
  readonly eMail: string
  readonly contact: string
  /** The next five fields are for companies only. */
  readonly dutyParagraph?: string
  readonly companyAddress?: string
  readonly telephoneNumber?: string
  readonly depositBank?: string
  readonly bankAccount?: string
}

export const invoiceApi = {
  getInvoiceApplyInfo: post('user/invoiceApply/info', InvoiceInfoBean),
  createInvoiceApply: post('user/invoiceApply/create').takes<ApplyInvoiceForm>(),
}

/** Asks for the invoice. After a lost answer looks at the sum that is left: 0 means that the service has the form. */
export async function applyForInvoice(form: ApplyInvoiceForm): Promise<void> {
  try {
    await invoiceApi.createInvoiceApply(form)
  } catch (error) {
    const left = error instanceof ApiError ? null : await invoiceApi.getInvoiceApplyInfo({}).catch(() => null)
    if (left?.money !== 0) throw error
  }
}
