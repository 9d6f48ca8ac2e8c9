import { parseInt } from '~/core/json'
import { educationOptions } from '~/core/optionLabels'
import {
  EditableProfile,
  EditHomeTown,
  EditProfession,
  EditSchoolInfo,
  ProfileAward,
  ProfileAwardInfo,
  ProfilePhotoItem,
  ProfileStatusInfo,
  ProfileTagInfo,
} from '~/profile/edit/EditableProfile'
import { HomeTownConfig, ProfessionConfig } from '~/profile/edit/profileOptions'
import { LevelInfo } from '~/profile/levels/LevelInfo'
import { TagConfig } from '~/profile/tags/TagConfig'
import { VoiceSignPoint, VoiceSignPoints } from '~/profile/voice/VoiceSignPoint'
import { bodyText, type Call, CODE, refuse, uploadedKey } from '../../call'
import { cities } from '../../people/cities'
import { ageOf } from '../../people/Person'
import { incomes, professions } from '../../people/professions'
import { allTags, tagGroups } from '../../people/tags'
import { refuseBadName, refuseImproper, refuseLong } from '../safety/safety'
import { materialOf } from '../verification/materials'
import { rewardLeft, rewards } from '../welfare/rewards'
import type { NewcomerTask } from '../welfare/tasks'
import { levelInfo } from './levels'
import { type LifeQuestion, lifeOptions, lifeText, ownProfiles } from './ownProfiles'
import { wordsToRead } from './wordsToRead'

const TAG_LIMIT = 10
const PHOTO_LIMIT = 8

/** The endpoints by which users read and change their own profile. */
export const editing = {
  'user/acct/info/editBasic': (call: Call) => EditableProfile.write(editable(call)),

  'user/acct/data/initProfession': () =>
    ProfessionConfig.write({
      professionConfigList: [...new Set(professions.map(({ kind }) => kind))].map((kind) => ({
        professionTypeText: kind,
        professionList: professions
          .filter((one) => one.kind === kind)
          .map(({ id, name }) => ({ professionId: id, professionName: name })),
      })),
      incomeConfigList: incomes.map((incomeText, index) => ({ incomeCode: `Income${index}`, incomeText })),
    }),

  'user/acct/data/initHomeTown': () =>
    HomeTownConfig.write({
      cityConfigList: cities.map(({ id, name, province, provinceNumber }) => ({
        city: name,
        cityId: id,
        province,
        provinceOrderNum: provinceNumber,
      })),
    }),

  'user/acct/data/update': (call: Call) => {
    const { me, world, body } = call
    const { life } = ownProfiles(world).of(me)
    for (const field of Object.keys(body)) {
      const value = bodyText(call, field)
      const question = field.replace(/Status$/, '') as LifeQuestion
      if (field === 'nickname') {
        refuseBadName(value)
        me.nickname = value
      } else if (field === 'mySign') {
        refuseLong(value, 50)
        refuseImproper(value)
        me.signature = value
      } else if (field === 'birthday') {
        if (!/^\d{4}-\d\d-\d\d$/.test(value)) throw refuse(CODE.badRequest, '生日格式不正确')
        if (ageOf({ birthday: value }, world.now()) < 18) throw refuse(CODE.badRequest, '满18岁才能使用')
        me.birthday = value
      } else if (question in lifeOptions && value in lifeOptions[question]) life[question] = value
      else throw refuse(CODE.badRequest, '资料不正确')
    }
    return null
  },

  'user/acct/data/saveProfession': (call: Call) => {
    const { me, body } = call
    const profession = professions.find(({ id }) => id === parseInt(body.professionId))
    if (!profession) throw refuse(CODE.badRequest, '职业不存在')
    me.profession = profession.name
    const income = incomes[parseInt(bodyText(call, 'income').replace('Income', ''), -1)]
    if (income) me.income = income
    return null
  },

  'user/acct/data/saveSchool': (call: Call) => {
    const label = educationOptions.get(bodyText(call, 'education'))
    if (!label) throw refuse(CODE.badRequest, '学历不正确')
    call.me.education = label
    return null
  },

  'user/acct/data/saveHomeTown': ({ me, body }: Call) => {
    const city = cities.find(({ id }) => id === parseInt(body.cityId))
    if (!city) throw refuse(CODE.badRequest, '城市不存在')
    me.hometown = city.name
    return null
  },

  'user/acct/data/updateCover': (call: Call) => {
    const { me, world, body } = call
    const logId = parseInt(body.logId)
    if (body.coverPic === undefined) ownProfiles(world).deletePhoto(me, logId)
    else {
      if (logId === 0 && me.photos.length >= PHOTO_LIMIT) throw refuse(CODE.badRequest, '最多上传8张照片')
      ownProfiles(world).setPhoto(me, uploadedKey(call, 'coverPic'), logId)
      rewards(world).pay(me.id)
    }
    return null
  },

  /**
   * Changes the portrait. The service can't compare faces, so every new portrait takes the mark of a checked one away.
   */
  'user/acct/data/updateHeadPic': (call: Call) => {
    const { me } = call
    const headPic = uploadedKey(call, 'headPic')
    if (me.realPerson && bodyText(call, 'check') !== 'False')
      throw refuse(1303, '新头像与认证照片不是同一个人，使用后将失去真人标识')
    me.headPic = headPic
    me.realPerson = false
    return EditableProfile.write(editable(call))
  },

  'user/acct/data/updateWx': (call: Call) => {
    const wechat = bodyText(call, 'wxNum')
    if (wechat.length < 6) throw refuse(CODE.badRequest, '请输入正确的微信号')
    refuseLong(wechat, 20)
    ownProfiles(call.world).of(call.me).wechat = wechat
    return null
  },

  'user/acct/data/queryAllTag': ({ me }: Call) => tagConfig(me.tags),
  'user/acct/data/tagList': ({ me }: Call) => tagConfig(me.tags),
  'user/acct/data/updateTag': ({ me, body }: Call) => {
    const ids = Array.isArray(body.tags) ? body.tags.map(String) : String(body.tagIds ?? '').split(',')
    const tags = ids.filter(Boolean).map((id) => allTags[parseInt(id) - 1])
    if (tags.length > TAG_LIMIT || tags.includes(undefined)) throw refuse(CODE.badRequest, '标签不正确')
    me.tags = tags as string[]
    return null
  },

  'user/acct/data/getVoiceSignPoint': () =>
    VoiceSignPoints.write({ points: wordsToRead.map((words) => VoiceSignPoint.make(words)) }),

  'user/acct/data/updateVoice': (call: Call) => {
    const length = parseInt(call.body.length)
    if (length < 3 || length > 30) throw refuse(CODE.badRequest, '录音需要3到30秒')
    ownProfiles(call.world).setVoice(call.me, uploadedKey(call, 'voiceUrl'), length)
    rewards(call.world).pay(call.me.id)
    return null
  },

  'user/acct/info/level': (call: Call) =>
    LevelInfo.write(levelInfo(call, bodyText(call, 'levelType') === 'Charm' ? 'charm' : 'wealth')),
}

function editable({ me, world, origin }: Call): EditableProfile {
  const { life, voice, photoIds } = ownProfiles(world).of(me)
  const city = cities.find(({ name }) => name === me.hometown)
  const profession = professions.find(({ name }) => name === me.profession)
  const status = (question: LifeQuestion) =>
    ProfileStatusInfo.make({
      statusCode: life[question],
      statusDesc: lifeText(question, life[question]),
      statusList: Object.entries(lifeOptions[question]).map(([statusCode, statusDesc]) => ({
        statusCode,
        statusDesc,
      })),
    })
  const award = (task: NewcomerTask) => {
    const coins = rewardLeft(world, me, task)
    return coins > 0
      ? ProfileAward.make({ awardName: `+${coins}金币`, awardPic: `${origin}cdn/mine/coin.svg` })
      : null
  }
  return EditableProfile.make({
    birthday: me.birthday,
    homeTown: EditHomeTown.make({
      homeTownCity: me.hometown,
      homeTownId: city?.id ?? 0,
      homeTownProvince: city?.province ?? '',
    }),
    headPic: me.headPic,
    mySign: me.signature,
    headRealPeople: me.realPerson,
    realName: me.realName,
    nickname: me.nickname,
    picList: me.photos.map((coverPic, index) =>
      ProfilePhotoItem.make({ coverPic, logId: photoIds[index] ?? null }),
    ),
    voice,
    marriageStatus: me.marriage,
    schoolInfo: EditSchoolInfo.make({
      education: me.education,
      educationCode: [...educationOptions].find(([, label]) => label === me.education)?.[0] ?? '',
    }),
    profession: EditProfession.make({
      professionId: profession?.id ?? 0,
      professionName: me.profession,
      incomeText: me.income,
    }),
    liveInfo: status('live'),
    houseInfo: status('house'),
    carInfo: status('car'),
    tagInfo: ProfileTagInfo.make({ totalCount: TAG_LIMIT, tagList: me.tags }),
    videoStatus: materialOf(world, me.id).videoStatus,
    defaultSign: '想认识能一起吃饭、散步、说废话的人',
    currSexType: me.sex,
    awardInfo: ProfileAwardInfo.make({
      realPeopleAward: award('RealPerson'),
      realNameAward: award('RealName'),
      coverAward: award('Photo'),
      voiceSignAward: award('Voice'),
    }),
  })
}

function tagConfig(chosen: readonly string[]) {
  const groups = tagGroups.map(([name, tags]) => ({
    name,
    tags: tags.map((tagName) => ({
      tagId: allTags.indexOf(tagName) + 1,
      tagName,
      selected: chosen.includes(tagName) ? 'True' : 'False',
    })),
  }))
  return TagConfig.write({ groups, totalCount: TAG_LIMIT })
}
