import { at, int, record, text } from '~/core/record'
import { post } from '~/net/endpoint'
import { AIPayBean, AITplBean } from './models/AIPayBean'
import { AiHallListData, AiHallRobot, AiMyListData, AiTagsData, AiVoiceListData } from './models/AiHallRobot'

export const AiCreateResult = record('AiCreateResult', { robotId: int() })
const textAt = (key: string) => record('AiTextBuildResult', { value: at(key, text()) })
export const AiPrologueResult = textAt('prologue')
export const AiStoryResult = textAt('robotStory')

/** The character as the form has it. Each field is there, also an empty one. */
export interface AiCharacterRequest {
  /** The character's id; missing while the character is new. */
  readonly robotId?: number
  readonly [field: string]: string | number | undefined
}
interface Robot {
  readonly robotId: number
}

export const aiRobotApi = {
  list: post('social/ai/robot/list', AiHallListData).takes<{ offset: number }>(),
  robotInfo: post('social/ai/robot/robotInfo', AiHallRobot).takes<Robot>(),
  voiceList: post('social/ai/robot/cfg/voiceList', AiVoiceListData),
  tags: post('social/ai/robot/cfg/tags', AiTagsData),
  myRobots: post('social/ai/robot/myRobots', AiMyListData),

  create: post('social/ai/robot/create', AiCreateResult).takes<AiCharacterRequest>(),
  edit: post('social/ai/robot/edit').takes<AiCharacterRequest>(),
  deleteRobot: post('social/ai/robot/delete').takes<Robot>(),
  buildPrologue: post('social/ai/robot/buildPrologue', AiPrologueResult).takes<AiCharacterRequest>(),
  buildRobotStory: post('social/ai/robot/buildRobotStory', AiStoryResult).takes<AiCharacterRequest>(),
  /**
   * Changes the picture with this id, deletes it when `coverPic` is missing, or adds a picture when `coverId` is
   * missing.
   */
  updateCover: post('social/ai/robot/cfg/cover/updateCover').takes<
    Robot & { coverId?: number; coverPic?: string }
  >(),

  payTpl: post('social/ai/robot/pay/tpl', AIPayBean).takes<Robot>(),
  getCoupon: post('social/ai/robot/pay/getCoupon', AITplBean, { quiet: true }).takes<Robot>(),
}

export const safeApi = {
  /** Rejects when the text is improper. */
  checkText: post('social/safe/text/check').takes<{ text: string }>(),
}
