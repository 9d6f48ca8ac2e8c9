import { appApi } from '~/net/services/appApi'
import { log } from '~/platform/log'

/** The event codes as the service knows them; the typo in "Procotol" is the service's. */
type EventCode = 'OpenLogin' | 'Privacypolicy' | 'MobilePopupProtocol' | 'PrivacyProcotol'

/** Tells the service what the user did on the way to the login. Never fails, so nobody has to wait for it. */
export async function reportEvent(code: EventCode, params: string): Promise<void> {
  try {
    await appApi.reportAppData({ code, params })
  } catch (error) {
    log.error('协议上报失败: ', error)
  }
}
