import { perUser } from '~/core/userScope'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import { aiRobotApi } from '../aiRobotApi'
import type { AiHallRobot } from '../models/AiHallRobot'

/** The companions whom everybody can meet. */
export const aiFriendsList = perUser(
  (signal) =>
    new PagedListNotifier<AiHallRobot>({
      signal,
      identity: ({ robotId }) => robotId,
      fetch: async (offset) => {
        const { list, hasMore, offset: next } = await aiRobotApi.list({ offset }, { signal })
        return { items: list, hasMore, next }
      },
    }),
)
