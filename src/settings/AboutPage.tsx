import { currentEdition } from '~/core/editions'
import { KeyValueStore } from '~/core/KeyValueStore'
import { openContactServicePage } from '~/media/public'
import { openExternalLink } from '~/media/web/openExternally'
import { customerServiceUrl } from '~/net/services/customerServiceUrl'
import { platform } from '~/platform/current'
import { SettingPage } from '~/ui/controls/SettingPage'
import { SettingCard, SettingRow } from '~/ui/controls/SettingRow'
import { Asset } from '~/ui/pictures/Asset'
import css from './AboutPage.module.css'

const SITE_RECORDS = 'https://beian.miit.gov.cn/'
const MODEL_RECORDS = 'https://beian.cac.gov.cn/'

/** The page about the app: its version, the customer service, and its official registrations. */
export default function AboutPage() {
  const { name, brand } = currentEdition()
  const stored = (key: string) => KeyValueStore.current.readString(key) ?? ''
  const modelNumber = stored('find_news_ai_record_num')
  const service = customerServiceUrl()
  return (
    <SettingPage title="关于我们">
      <section className={css.app}>
        <Asset name="assets/images/common/ic_launcher.png" width={80} height={80} />
        <h2 className={css.name}>{name}</h2>
        <p className={css.version}>版本号：{platform.appVersion}</p>
      </section>
      <SettingCard>
        <SettingRow
          title={<Titled title="意见反馈与建议" text="联系在线客服" />}
          onClick={() => service && void openContactServicePage(service)}
        />
        <SettingRow
          title={<Titled title="备案号" text={brand.texts.filing || '暂无备案信息'} />}
          onClick={() => openExternalLink(SITE_RECORDS)}
        />
        {modelNumber && (
          <SettingRow
            title={
              <Titled title={stored('find_news_ai_record_name') || '大模型算法备案号'} text={modelNumber} />
            }
            onClick={() => openExternalLink(MODEL_RECORDS)}
          />
        )}
      </SettingCard>
      <p className={css.company}>{brand.texts.company} 版权所有</p>
    </SettingPage>
  )
}

const Titled = ({ title, text }: { title: string; text: string }) => (
  <span className={css.titled}>
    {title}
    <small>{text}</small>
  </span>
)
