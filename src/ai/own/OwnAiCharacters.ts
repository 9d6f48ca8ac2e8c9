import { AsyncNotifier } from '~/core/AsyncNotifier'
import { unawaited } from '~/core/signals'
import { perUser } from '~/core/userScope'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { log } from '~/platform/log'
import { aiRobotApi } from '../aiRobotApi'
import type { AiMyListData } from '../models/AiHallRobot'
import { aiFriendsList } from '../square/aiFriendsList'

/** The companions that the user has made. */
export class OwnAiCharacters extends AsyncNotifier<AiMyListData> {
  constructor(private readonly session: AbortSignal) {
    super((signal) => aiRobotApi.myRobots({}, { signal }), session)
  }

  /** Deletes a companion. Rejects when the service has not deleted it; later failures don't matter. */
  async deleteCharacter(robotId: number): Promise<void> {
    await aiRobotApi.deleteRobot({ robotId }, { signal: this.session }).catch(async (error) => {
      // An answer may have been lost, now or at an earlier try. Only the service knows whether the companion is still there.
      await this.pull().catch(() => Promise.reject(error))
      if (this.state.data?.robotList.some((robot) => robot.robotId === robotId)) throw error
    })
    this.session.throwIfAborted()
    const { data } = this.state
    if (data) {
      const robotList = data.robotList.filter((robot) => robot.robotId !== robotId)
      this.publish({ phase: 'data', data: { ...data, robotList } })
    }
    aiFriendsList().removeItems((robot) => robot.robotId === robotId)
    unawaited(conversationList().deleteConversation(String(robotId)), (error) =>
      log.error('The chat with a deleted companion stays', error),
    )
    void this.reloadChanged()
  }
}

export const ownAiCharacters = perUser((signal) => new OwnAiCharacters(signal))
