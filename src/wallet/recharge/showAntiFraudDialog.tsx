import { openWebView } from '~/media/public'
import { Button } from '~/ui/controls/Button'
import { openDialog } from '~/ui/dialogs/openDialog'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { RechargeTopTips } from './RechargeRespDto'
import css from './showAntiFraudDialog.module.css'

/** Warns the user of the tricks of swindlers. */
export function showAntiFraudDialog(
  { detailPic, detailUrl }: RechargeTopTips,
  signal?: AbortSignal,
): Promise<void> {
  return openDialog(
    (close) => {
      const openDetails = () => {
        close()
        void openWebView(detailUrl)
      }
      return (
        <div className={css.box}>
          <button type="button" className={css.close} aria-label="关闭" onClick={() => close()}>
            <Icon name="close" size={18} />
          </button>
          <div className={css.card}>
            <Asset
              name="assets/images/common/bg_dialog.webp"
              className={css.ground}
              fallback={<div className={`${css.ground} ${css.plain}`} />}
            />
            <h2 className={css.title}>官方提醒，谨防诈骗</h2>
            <p className={css.warning}>以下是诈骗行为，请勿上当受骗!</p>
            <div className={css.picture}>
              {detailPic && <NetworkImageView url={detailPic} height={245} fit="contain" errorView={null} />}
            </div>
            {detailUrl && (
              <button type="button" className={css.link} onClick={openDetails}>
                点击查看详细案例说明
              </button>
            )}
            <Button wide height={49} className={css.button} onClick={() => close()}>
              我已知晓
            </Button>
          </div>
        </div>
      )
    },
    { label: '官方提醒，谨防诈骗', signal },
  )
}
