import { TplBean } from '~/im/models/TplBean'
import { TemplateRichTextView } from '~/im/views/TemplateRichTextView'
import { formatMomentTime } from '~/im/views/timeTexts'
import { PagedListView } from '~/ui/lists/PagedListView'
import { TimeText } from '~/ui/TimeText'
import css from './CpMomentsTab.module.css'
import type { CpSpaceNotifier } from './CpSpaceNotifier'

/** What has happened between the two friends, the latest first. */
export const CpMomentsTab = ({ space }: { space: CpSpaceNotifier }) => (
  <PagedListView list={space.moments} empty="暂无动态" end={null} padding={{ top: 12 }} tabIndex={0}>
    {({ createTime, textTpl, textParams, textStyles }) => (
      <div className={css.moment}>
        <time className={css.time}>
          <TimeText at={(now) => formatMomentTime(createTime, now)} />
        </time>
        <TemplateRichTextView
          template={TplBean.make({ textTpl, textParams, textStyles })}
          color="var(--color-text)"
          fontSize={16}
          className={css.text}
        />
      </div>
    )}
  </PagedListView>
)
