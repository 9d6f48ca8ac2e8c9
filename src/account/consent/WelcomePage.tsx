import { currentEdition, perEdition } from '~/core/editions'
import { Value } from '~/core/Notifier'
import { Asset } from '~/ui/pictures/Asset'
import css from './WelcomePage.module.css'

/** True once the user has been asked for the consent. */
export const isAskingForConsent = new Value(false)

/** The login page that follows is dark in the `nolo` edition only. */
const isDark = perEdition({ common: false, nolo: true })

/** The background of the privacy dialog. It stays until the first page can be shown. */
export function WelcomePage() {
  const { name, brand } = currentEdition()
  return (
    <main className={css.page} data-dark={isDark()}>
      <div className={css.scene}>
        <Asset name={brand.assets.loginBackground} />
      </div>
      <Asset name={brand.assets.splash} width={96} height={96} />
      <h1 className={css.name}>{name}</h1>
    </main>
  )
}
