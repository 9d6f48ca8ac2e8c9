import { Notifier } from '~/core/Notifier'
import { showRichConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { openAgreement } from '../agreements'
import { reportEvent } from '../reportEvent'
import { AgreementText } from './AgreementText'
import css from './LoginAgreement.module.css'

/** Whether the user has accepted the agreements on this landing page. Never stored: each page asks anew. */
export class LoginAgreement extends Notifier<boolean> {
  constructor(private readonly page: AbortSignal) {
    super(false)
  }

  toggle(): void {
    this.publish(!this.state)
    void reportEvent('Privacypolicy', this.state ? '1' : '0')
  }

  /** Runs the action if the user has accepted the agreements; otherwise asks them first. */
  async require(action: () => void, { huawei = false } = {}): Promise<void> {
    if (!this.state) {
      const agreed = await showRichConfirmDialog(
        '请阅读并同意以下协议',
        <div className={css.question}>
          <AgreementText
            start="继续登录即表示你已阅读并同意"
            huawei={huawei}
            onOpen={(link) => openAgreement(link, this.page)}
          />
        </div>,
        '同意并继续',
        { cancelText: '不同意', signal: this.page },
      )
      if (this.page.aborted) return
      void reportEvent('MobilePopupProtocol', agreed ? '1' : '0')
      if (!agreed) return
      this.publish(true)
    }
    action()
  }
}
