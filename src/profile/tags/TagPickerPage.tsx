import { profileApi } from '../profileApi'
import { TagsPage } from './TagsPage'
import { namesOf } from './tagChoices'
import { useTagChoice } from './useTagChoice'

const USUAL_LIMIT = 10

/** The page for choosing tags, for the profile editor: resolves with the names of the chosen tags. */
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
