import { Switch } from '~/ui/controls/Switch'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showToast } from '~/ui/feedback/toast'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './PublishPage.module.css'

/** A switch for authors who are in the pictures; the service compares these with the verified portrait. */
export function RealPersonRow({ on, onChange }: { on: boolean; onChange: (on: boolean) => void }) {
  const change = (on: boolean) => {
    onChange(on)
    if (on) showToast('开启成功，请确保已完成真人认证')
  }
  return (
    <div className={css.row}>
      <Asset name="assets/images/dynamic_publish/icon_dynamic_real.png" width={22} height={22} />
      标记真人
      <button type="button" className={css.help} aria-label="标记真人说明" onClick={showRealPersonTips}>
        <Asset name="assets/images/dynamic_publish/icon_help_grey_01.png" width={16} height={16} />
      </button>
      <Switch on={on} onChange={change} label="标记真人" />
    </div>
  )
}

function showRealPersonTips(): void {
  void showConfirmDialog(
    <span className={css.tips}>
      开启标记真人后，照片与你真人认证的照片为同一人时，会显示真人标识
      <NetworkImageView url="/config/app/image_publish_real_tips.png" height={150} fit="contain" eager />
      请确保已完成真人认证，否则开启无效
    </span>,
    { title: '开启标记真人，交友更放心', confirmText: '我知道了', showCancel: false },
  )
}
