import { profileApi } from '../profileApi'
import { TagsPage } from './TagsPage'
import { namesOf } from './tagChoices'
import { useTagChoice } from './useTagChoice'

const USUAL_LIMIT = 10

/** The user's tags, for the profile editor: gives back their names. */
export default function TagPickerPage() {
  const choice = useTagChoice({
    load: (signal) => profileApi.requestTagList({}, { signal }),
    notLoaded: '加载失败: ',
    limitOf: ({ totalCount }) => (totalCount > 0 ? totalCount : USUAL_LIMIT),
    tooMany: (limit) => `最多可选择${limit}个标签`,
    save: (chosen) => profileApi.requestUpdateTag({ tagIds: chosen.join(',') }),
    result: namesOf,
  })
  return <TagsPage {...choice} look="plain" />
}
