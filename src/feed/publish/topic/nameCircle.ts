import { AsyncNotifier } from '~/core/AsyncNotifier'
import { tellFailure } from '~/ui/feedback/errors'
import { feedApi } from '../../feedApi'
import type { Topic } from '../PublishForm'
import type { PublishFormNotifier } from '../PublishFormNotifier'

/** Stands for a circle whose name is still to come. A post with it belongs to none. */
export const UNNAMED: Topic = { id: null, name: '' }

/**
 * Puts the post under a circle whose number alone is known, as from a link, once the service has told its name: the user
 * must see where they publish. A topic that they have chosen meanwhile stays.
 */
export function nameCircle(form: PublishFormNotifier, groupId: number, page: AbortSignal): void {
  const circle = new AsyncNotifier((signal) => feedApi.fetchGroupDetail({ groupId }, { signal }), page)
  circle.subscribe(({ data, error }) => {
    if (error) tellFailure(error)
    if (data?.groupName) form.replaceTopic(UNNAMED, { id: groupId, name: data.groupName })
  })
  void circle.refresh()
}
