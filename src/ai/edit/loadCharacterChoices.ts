import { myUserId } from '~/im/userIds'
import { aiRobotApi } from '../aiRobotApi'
import type { AiCharacterChoices } from './AiCharacterForm'

/** What the form offers, and the user's own character of this id; none for 0. */
export async function loadCharacterChoices(
  robotId: number,
  signal: AbortSignal,
): Promise<AiCharacterChoices> {
  const [tags, { systemVoiceList, userVoiceList }, robot] = await Promise.all([
    aiRobotApi.tags({}, { signal }),
    aiRobotApi.voiceList({}, { signal }),
    robotId > 0 ? aiRobotApi.robotInfo({ robotId }, { signal }) : null,
  ])
  // The service may leave its maker out; it then decides alone who may change it.
  if (robot && robot.createId > 0 && robot.createId !== myUserId()) throw new Error('只能编辑自己创建的人物')
  // The id that was asked for: without one the form would make another character.
  return {
    tags,
    voices: [...systemVoiceList, ...userVoiceList],
    robot: robot && { ...robot, robotId },
  }
}
