import { perUser } from '~/core/userScope'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import { aiRobotApi } from '../aiRobotApi'
import type { AiHallRobot } from '../models/AiHallRobot'

/** The companions whom everybody can meet. */
export const aiFriendsList = perUser(
  (signal) =>
    new PagedListNotifier<AiHallRobot>({
      signal,
      offset: 'page',
      identity: ({ robotId }) => robotId,
      fetch: async (offset, _, signal) => {
        const { list, ...page } = await aiRobotApi.list({ offset }, { signal })
        return { ...page, items: list }
      },
    }),
)
