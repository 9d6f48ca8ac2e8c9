import { useState } from 'react'
import { AsyncNotifier } from '~/core/AsyncNotifier'
import { userScope } from '~/core/userScope'
import { usePage } from '~/navigation/usePage'
import { usePageLoad } from '~/navigation/usePageLoad'
import { askAgainIfLost } from '~/net/askAgainIfLost'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { useGuarded } from '~/ui/useGuarded'
import { TagConfig } from './TagConfig'
import { chosenTags, toggled } from './tagChoices'

interface Way {
  load: (signal: AbortSignal) => Promise<TagConfig>
  /** The words before the reason of a failed load. */
  notLoaded: string
  limitOf: (config: TagConfig) => number
  tooMany: (limit: number) => string
  save: (chosen: readonly number[]) => Promise<unknown>
  /** What the page gives back once the tags are saved. */
  result: (config: TagConfig, chosen: readonly number[]) => unknown
}

/** What the two pages for tags share: the tags, the user's choice, and saving it. */
export function useTagChoice(way: Way) {
  const { signal, pop } = usePage()
  const [state, tags] = usePageLoad((page) => new AsyncNotifier(way.load, page), way.notLoaded)
  /** The user's new choice; null until they have changed something. */
  const [changed, change] = useState<readonly number[] | null>(null)

  const config = state.data ?? TagConfig.missing
  const chosen = changed ?? chosenTags(config)
  const limit = way.limitOf(config)
  const toggle = (tagId: number) => {
    const next = toggled(chosen, tagId, limit)
    if (next) change(next)
    else showToast(way.tooMany(limit))
  }
  const [save, saving] = useGuarded(
    async () => {
      // Saving an empty choice before the tags are loaded would delete the user's tags.
      if (!state.data) return
      await askAgainIfLost(() => way.save(chosen), userScope.signal)
      if (signal.aborted) return
      showToast('标签保存成功')
      pop(way.result(config, chosen))
    },
    (error) => tellFailure(error, '保存失败: '),
  )
  return {
    groups: config.groups,
    chosen,
    limit,
    toggle,
    save: () => void save(),
    saving,
    retry: state.phase === 'error' ? () => tags.refresh() : null,
  }
}
