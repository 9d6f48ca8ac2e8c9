import { type RecordOf, real, record } from '~/core/record'
import { ApiError } from '~/net/ApiError'
import { post } from '~/net/endpoint'

export const InvoiceInfoBean = record('InvoiceInfoBean', {
  /** What the user has paid since the last invoice, in yuan. */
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
  /** These five belong to a company. */
  readonly dutyParagraph?: string
  readonly companyAddress?: string
  readonly telephoneNumber?: string
  readonly depositBank?: string
  readonly bankAccount?: string
}

export const invoiceApi = {
  getInvoiceApplyInfo: post('user/invoiceApply/info', InvoiceInfoBean, { untoasted: true }),
  createInvoiceApply: post('user/invoiceApply/create', undefined, {
    untoasted: true,
  }).takes<ApplyInvoiceForm>(),
}

/** When the answer is lost, the sum tells whether the service has taken the form: nothing is left of it then. */
export async function applyForInvoice(form: ApplyInvoiceForm): Promise<void> {
  try {
    await invoiceApi.createInvoiceApply(form)
  } catch (error) {
    const left = error instanceof ApiError ? null : await invoiceApi.getInvoiceApplyInfo({}).catch(() => null)
    if (left?.money !== 0) throw error
  }
}
