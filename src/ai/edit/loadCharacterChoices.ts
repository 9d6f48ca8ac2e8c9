import { myUserId } from '~/im/userIds'
import { aiRobotApi } from '../aiRobotApi'
import type { AiCharacterChoices } from './AiCharacterForm'

/** Loads what the form offers to choose from, and the user's own character with this id; for the id 0 no character. */
export async function loadCharacterChoices(
  robotId: number,
  signal: AbortSignal,
): Promise<AiCharacterChoices> {
  const [tags, { systemVoiceList, userVoiceList }, robot] = await Promise.all([
    aiRobotApi.tags({}, { signal }),
    aiRobotApi.voiceList({}, { signal }),
    robotId > 0 ? aiRobotApi.robotInfo({ robotId }, { signal }) : null,
  ])
  // The service may leave out who has made the character. Then the service alone decides who may change it.
  if (robot && robot.createId > 0 && robot.createId !== myUserId()) throw new Error('只能编辑自己创建的人物')
  // The character keeps the id that was asked for: without an id the form would make another character.
  return {
    tags,
    voices: [...systemVoiceList, ...userVoiceList],
    robot: robot && { ...robot, robotId },
  }
}
