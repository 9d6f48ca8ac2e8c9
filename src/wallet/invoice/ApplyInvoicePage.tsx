import { type ReactNode, useState } from 'react'
import { AsyncNotifier } from '~/core/AsyncNotifier'
import { real } from '~/core/record'
import { usePage } from '~/navigation/usePage'
import { usePageLoad } from '~/navigation/usePageLoad'
import { Button } from '~/ui/controls/Button'
import { NavBar } from '~/ui/controls/NavBar'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { useGuarded } from '~/ui/useGuarded'
import css from './ApplyInvoicePage.module.css'
import { applyForInvoice, type InvoiceTitleType, invoiceApi } from './invoiceApi'
import { emptyFields, type InvoiceFields, invoiceForm, missingIn } from './invoiceForm'

const titleTypes: readonly [InvoiceTitleType, string][] = [
  ['PERSON', '个人'],
  ['COMPANY', '企业'],
]
const companyRows: readonly [keyof InvoiceFields, string, string][] = [
  ['dutyParagraph', '公司税号', '请输入'],
  ['companyAddress', '公司地址', '选填'],
  ['telephoneNumber', '公司电话', '选填'],
  ['bankAccount', '银行账号', '选填'],
  ['depositBank', '银行开户行', '选填'],
]

/** The page where the user asks for an invoice over what they have paid since the last invoice. */
export default function ApplyInvoicePage() {
  const { signal, pop } = usePage()
  const [{ data: info }] = usePageLoad(
    (page) => new AsyncNotifier((signal) => invoiceApi.getInvoiceApplyInfo({}, { signal }), page),
    '获取发票信息失败: ',
  )
  const money = info?.money ?? 0
  const [titleType, setTitleType] = useState<InvoiceTitleType>('PERSON')
  const [fields, setFields] = useState(emptyFields)

  const [submit, submitting] = useGuarded(
    async () => {
      const form = invoiceForm(titleType, fields)
      const missing = missingIn(form, money)
      if (missing) return showToast(missing)
      await applyForInvoice(form)
      if (signal.aborted) return
      showToast('开票申请提交成功')
      pop()
    },
    (error) => tellFailure(error, '申请失败: '),
  )
  const input = ([name, label, hint]: (typeof companyRows)[number]) => (
    <Row key={name} label={label}>
      <input
        type={name === 'eMail' ? 'email' : 'text'}
        aria-label={label}
        placeholder={hint}
        value={fields[name]}
        onChange={({ target }) => setFields((now) => ({ ...now, [name]: target.value }))}
      />
    </Row>
  )

  return (
    <div className={css.page}>
      <NavBar title="申请发票" />
      <div className={css.content}>
        <div className={css.card}>
          <Row label="发票金额">{info && `${real().print(money)}元`}</Row>
          <Row label="发票类型">
            <span className={css.chip}>电子普通发票</span>
          </Row>
        </div>
        <div className={`${css.card} ${css.form}`}>
          <Row label="抬头类型">
            {titleTypes.map(([type, label]) => (
              <button
                key={type}
                type="button"
                className={css.chip}
                aria-pressed={type === titleType}
                onClick={() => setTitleType(type)}
              >
                {label}
              </button>
            ))}
          </Row>
          {input(['name', '抬头名称', '请输入'])}
          {titleType === 'COMPANY' && companyRows.map(input)}
          {input(['contact', '联系方式', '选填'])}
          {input(['eMail', '电子邮箱', '请输入'])}
        </div>
        <p className={css.note}>
          发票金额为上次开发票至今你在平台的充值金额。电子发票申请后，预计7个工作日内发送到你的邮箱
        </p>
        <Button className={css.submit} busy={submitting} disabled={money <= 0} onClick={() => void submit()}>
          申请开票
        </Button>
      </div>
    </div>
  )
}

const Row = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className={css.row}>
    <span className={css.label}>{label}</span>
    {children}
  </div>
)
