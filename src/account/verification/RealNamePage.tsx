import { useState } from 'react'
import { takeTyped } from '~/ui/controls/typing'
import type { VerificationMode } from '../public'
import { useVerification } from './useVerification'
import { verifyAgreementProvider } from './VerifyAgreementNotifier'
import { VerifyPage } from './VerifyPage'
import css from './VerifyPage.module.css'

const ID_LENGTH = 18
const lettersAndDigits = (text: string) => text.replaceAll(/[^0-9a-zA-Z]/g, '')

/** The page on which the user proves their legal name. */
export default function RealNamePage({ mode }: { mode: VerificationMode }) {
  const [name, setName] = useState('')
  const [idNumber, setIdNumber] = useState('')
  const verify = useVerification(mode, (page) =>
    verifyAgreementProvider().verifyRealName(mode, name, idNumber, page),
  )
  return (
    <VerifyPage
      title="实名认证"
      subtitle="该信息仅用于核对您的身份信息，不作他用"
      button="确定"
      ready={name.trim() !== '' && idNumber.length >= ID_LENGTH}
      onButton={verify}
      consent="我已阅读并同意，真人实名认证需要输入我的姓名和身份证，并通过供应商腾讯采集我的面部信息，详见"
    >
      <label className={css.field}>
        <span>真实姓名</span>
        <input
          value={name}
          placeholder="请输入您的真实姓名"
          autoComplete="off"
          onChange={({ target }) => setName(target.value)}
        />
      </label>
      <label className={css.field}>
        <span>身份证号</span>
        <input
          value={idNumber}
          placeholder="请输入您的身份证号"
          autoComplete="off"
          autoCapitalize="characters"
          onChange={({ target }) => setIdNumber(takeTyped(target, ID_LENGTH, lettersAndDigits))}
        />
      </label>
      <p className={css.note}>请填写您的真实信息，一经通过将无法修改</p>
    </VerifyPage>
  )
}
