import { usePage } from '~/navigation/usePage'
import { runWithLoadingDialog } from '~/ui/feedback/loading'
import { profileApi } from '../profileApi'
import { TagsPage } from './TagsPage'
import { useTagChoice } from './useTagChoice'

/** The page for choosing tags, for callers who only want to know of a change: resolves with true once it is saved. */
export default function TagManagerPage({ limit }: { limit: number }) {
  const page = usePage().signal
  const choice = useTagChoice({
    load: (signal) =>
      runWithLoadingDialog('加载中...', () => profileApi.requestAllTags({}, { signal }), page),
    notLoaded: '加载标签失败: ',
    limitOf: () => limit,
    tooMany: (limit) => `最多只能选择${limit}个标签`,
    save: (chosen) =>
      runWithLoadingDialog(
        '正在保存...',
        () => profileApi.requestUpdateTag({ tags: chosen.map(String) }),
        page,
      ),
    result: () => true,
  })
  return <TagsPage {...choice} look="cards" />
}
