import { currentEdition } from '~/core/editions'
import { Button } from '~/ui/controls/Button'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import css from './TeenagerModePage.module.css'

interface Props {
  enabled: boolean
  onBack: () => void
  onOpen: () => void
  onClose: () => void
}

/** Shows whether the app is locked for children, and what the lock does. */
export function TeenagerModeStatusView({ enabled, onBack, onOpen, onClose }: Props) {
  const { name } = currentEdition()
  return (
    <main className={css.page}>
      <div className={css.bar}>
        {!enabled && (
          <button type="button" className={css.back} aria-label="返回" onClick={onBack}>
            <Icon name="back" size={20} />
          </button>
        )}
      </div>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it */}
      <div className={css.status} tabIndex={0}>
        <Asset
          name="assets/images/mine/mine_youngsters_bg.png"
          width={192}
          height={192}
          fallback={
            <span className={css.missing}>
              <Icon name="person" size={80} />
            </span>
          }
        />
        <h1 className={css.state}>{enabled ? '青少年模式已开启' : '青少年模式未开启'}</h1>
        <dl className={css.rules}>
          <dt>模式限制：</dt>
          <dd>无法使用{name}的所有功能。</dd>
          <dt>使用方法：</dt>
          <dd>1.青少年模式开启后会立即生效，需输入密码关闭青少年模式后才能继续使用应用;</dd>
          <dd>
            2.青少年模式开启后，每次重新登录账号或重启APP均需输入密码，关闭青少年模式后，才能继续使用{name}。
          </dd>
        </dl>
      </div>
      <Button
        kind={enabled ? 'outlined' : 'filled'}
        height={46}
        className={css.switch}
        onClick={enabled ? onClose : onOpen}
      >
        {enabled ? '关闭青少年模式' : '开启青少年模式'}
      </Button>
    </main>
  )
}
