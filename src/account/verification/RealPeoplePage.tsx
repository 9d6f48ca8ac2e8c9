import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { VerificationMode } from '../public'
import { useVerification } from './useVerification'
import { verifyAgreementProvider } from './VerifyAgreementNotifier'
import { VerifyPage } from './VerifyPage'
import css from './VerifyPage.module.css'

/** The page on which the user proves that the portrait shows them. */
export default function RealPeoplePage({ mode }: { mode: VerificationMode }) {
  const verify = useVerification(mode, (page) => verifyAgreementProvider().verifyRealHead(mode, page))
  return (
    <VerifyPage
      title="真人认证"
      subtitle="完成真人认证，交友成功率提升10%"
      button="马上认证"
      onButton={verify}
      consent="我已阅读并同意腾讯采集我的面部信息并与头像对比，详见 "
    >
      <div className={css.example}>
        <NetworkImageView
          url="config/app/tamsa_realHead_example.png"
          height="100%"
          fit="contain"
          label="认证示例"
          eager
        />
      </div>
      {mode === 'realHead' && <p className={css.secrecy}>照片仅用于认证，平台将对照片严格保密</p>}
      <p className={css.tips}>
        1. 请确保头像是你<em>本人照片</em>
        {' \n2.请'}
        <em>露出正脸</em>
        {'，并按照要求进行认证 \n3.人脸识别仅用于认证，官方将对此严格保密'}
      </p>
    </VerifyPage>
  )
}
