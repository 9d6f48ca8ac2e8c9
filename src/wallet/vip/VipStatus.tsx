import { StatusView } from '~/ui/feedback/StatusView'
import type { ShownVip } from './useVipSeller'
import css from './VipCenterSheet.module.css'

/** Shown by the membership's views while it loads, or when that has failed. */
export const VipStatus = ({ vip: { phase, error, load } }: { vip: ShownVip }) => (
  <div className={css.wait}>
    {phase === 'error' ? (
      <StatusView kind="error" error={error} onButton={load} />
    ) : (
      <StatusView kind="loading" message="加载中.." />
    )}
  </div>
)
