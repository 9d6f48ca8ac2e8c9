import { TitledPage } from '~/ui/controls/TitledPage'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import css from './FeatureUnavailablePage.module.css'

export default function FeatureUnavailablePage({ feature }: { feature: string }) {
  return (
    <TitledPage title="功能不可用">
      <FeatureUnavailable feature={feature} />
    </TitledPage>
  )
}

function FeatureUnavailable({ feature }: { feature: string }) {
  return (
    <div className={css.content} role="status">
      <Asset
        name="assets/images/common/icon_no_data.png"
        width={170}
        height={170}
        fallback={<Icon name="inbox" size={120} color="var(--color-icon)" />}
      />
      <h2 className={css.feature}>{feature}</h2>
      {feature !== '功能不可用' && <p className={css.hint}>功能不可用</p>}
    </div>
  )
}
