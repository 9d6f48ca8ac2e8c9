import { AiCreateResult, AiPrologueResult, AiStoryResult } from '~/ai/aiRobotApi'
import {
  AiHallListData,
  AiHallRobot,
  AiMyListData,
  AiMyRobot,
  AiTagsData,
  AiVoiceListData,
} from '~/ai/models/AiHallRobot'
import { parseInt } from '~/core/json'
import { educationOptions } from '~/core/optionLabels'
import { bodyText, type Call, CODE, pageOf, refuse, uploadedKey } from '../../call'
import type { Handler } from '../../feature'
import { refuseBadName, refuseImproper, refuseLong } from '../safety/safety'
import { type CharacterForm, type Companion, companionStore, MAX_OWN } from './CompanionStore'
import { companionOf } from './companionOf'
import { voiceOptions } from './speech'
import { voices } from './voices'
import { writePrologue, writeStory } from './writeForMaker'

const SQUARE_PAGE = 8

const tags = AiTagsData.make({
  characterTags: [
    '温柔',
    '开朗',
    '高冷',
    '傲娇',
    '成熟',
    '呆萌',
    '阳光',
    '细腻',
    '霸道',
    '善解人意',
    '慢热',
    '腹黑',
  ],
  hobbyTags: [
    '看书',
    '听歌',
    '看电影',
    '旅行',
    '摄影',
    '做饭',
    '跑步',
    '打游戏',
    '画画',
    '养猫',
    '看星星',
    '喝咖啡',
  ],
  speakStyleTags: [
    '温柔体贴',
    '幽默风趣',
    '简洁干脆',
    '元气满满',
    '文艺诗意',
    '毒舌吐槽',
    '撒娇黏人',
    '成熟稳重',
  ],
})

const rules = `1. 每人最多创建${MAX_OWN}个人物。
2. 人物需要通过审核，审核期间只有你能和ta聊天，通过后所有人都能在AI交友广场遇见ta。
3. 请不要使用他人的照片和真实姓名。
4. 违反社区规范的人物会被下架。`

/** The endpoints of the square, and of the characters that users make. */
export const characters: Readonly<Record<string, Handler>> = {
  'social/ai/robot/list': (call) => {
    const all = companionStore(call.world).onSquare()
    const { items, offset, hasMore } = pageOf(call, all, SQUARE_PAGE)
    return AiHallListData.write(AiHallListData.make({ list: items, hasMore, offset: offset + items.length }))
  },
  'social/ai/robot/robotInfo': (call) =>
    AiHallRobot.write(companionStore(call.world).find(companionOf(call).id)?.character ?? AiHallRobot.make()),
  'social/ai/robot/cfg/voiceList': () =>
    AiVoiceListData.write(AiVoiceListData.make({ systemVoiceList: voiceOptions() })),
  'social/ai/robot/cfg/tags': () => AiTagsData.write(tags),

  'social/ai/robot/myRobots': ({ world, me }) =>
    AiMyListData.write(
      AiMyListData.make({
        maxRobotCnt: MAX_OWN,
        ruleInfo: rules,
        robotList: companionStore(world).ownedBy(me.id).map(ownRow),
      }),
    ),
  /** Makes a companion, once for each attempt: a repeated request changes the companion that was made. */
  'social/ai/robot/create': (call) => {
    const store = companionStore(call.world)
    const attemptId = bodyText(call, 'attemptId')
    const made = store.ownedBy(call.me.id).find((own) => attemptId !== '' && own.attemptId === attemptId)
    if (made) {
      store.edit(made.character.robotId, formOf(call, made))
      return AiCreateResult.write({ robotId: made.character.robotId })
    }
    if (store.ownedBy(call.me.id).length >= MAX_OWN) throw refuse(CODE.badRequest, `最多创建${MAX_OWN}个人物`)
    return AiCreateResult.write({ robotId: store.create(call.me, formOf(call, null), attemptId) })
  },
  'social/ai/robot/edit': (call) => {
    const own = ownCompanion(call)
    companionStore(call.world).edit(own.character.robotId, formOf(call, own))
    return null
  },
  /** Deletes a companion. A repeated request, whose first answer was lost, gets the same answer. */
  'social/ai/robot/delete': (call) => {
    const id = parseInt(call.body.robotId)
    if (companionStore(call.world).find(id)) ownCompanion(call)
    companionStore(call.world).delete(id)
    return null
  },
  'social/ai/robot/cfg/cover/updateCover': (call) => {
    const { character } = ownCompanion(call)
    const picture = bodyText(call, 'coverPic') && uploadedKey(call, 'coverPic')
    companionStore(call.world).setCover(character.robotId, parseInt(call.body.coverId), picture)
    return null
  },

  'social/ai/robot/buildRobotStory': (call) =>
    AiStoryResult.write({ value: writeStory(call.world, wordsOf(call)) }),
  'social/ai/robot/buildPrologue': (call) =>
    AiPrologueResult.write({ value: writePrologue(call.world, wordsOf(call)) }),
}

const ownRow = ({ character, refusal }: Companion): AiMyRobot =>
  AiMyRobot.make({
    ...character,
    robotStatus: refusal === null ? 'Public' : 'Private',
    robotStatusStr: refusal === null ? '公开' : refusal === 'refused' ? '审核未通过' : '审核中',
  })

function ownCompanion(call: Call): Companion {
  const companion = companionStore(call.world).find(parseInt(call.body.robotId))
  if (companion?.character.createId !== call.me.id) throw refuse(CODE.badRequest, '人物不存在')
  return companion
}

/** Reads what the user has written in the form, which may be incomplete; refuses texts that are too long. */
function wordsOf(call: Call): CharacterForm {
  const { nickName, sex, birthday, voiceId, ...more } = AiHallRobot.read({
    ...call.body,
    tags: [],
    coverList: [],
  })
  for (const [text, most] of [
    [nickName, 10],
    [more.profession, 20],
    [more.robotAreYou, 20],
    [more.robotFamily, 20],
    [more.robotDream, 20],
    [more.intro, 50],
    [more.prologue, 50],
  ] as const) {
    refuseImproper(text)
    refuseLong(text, most)
  }
  return {
    nickName,
    sex,
    birthday,
    voiceId,
    headPic: more.headPic,
    voiceName: more.voiceName,
    profession: more.profession,
    education: more.education,
    marriageStatus: more.marriageStatus,
    character: more.character,
    hobby: more.hobby,
    speakStyle: more.speakStyle,
    robotRole: more.robotRole,
    youAreRobot: more.youAreRobot,
    robotAreYou: more.robotAreYou,
    robotFamily: more.robotFamily,
    robotDream: more.robotDream,
    intro: more.intro,
    prologue: more.prologue,
  }
}

/** Reads a whole character from the form; refuses an incomplete one. */
function formOf(call: Call, before: Companion | null): CharacterForm {
  const form = wordsOf(call)
  const { nickName, sex, birthday, voiceId, education, character, speakStyle, intro, prologue } = form
  const isWhole =
    nickName &&
    character &&
    speakStyle &&
    intro &&
    prologue &&
    ['Male', 'Female'].includes(sex) &&
    /^\d{4}-\d\d-\d\d$/.test(birthday) &&
    voices.some((voice) => voice.voiceId === voiceId) &&
    educationOptions.has(education)
  if (!isWhole) throw refuse(CODE.badRequest, '人物资料不完整')
  refuseBadName(nickName)
  if (form.headPic !== before?.character.headPic) uploadedKey(call, 'headPic')
  return form
}
