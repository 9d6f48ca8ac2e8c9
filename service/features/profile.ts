import {
  PersonalBasicStatus,
  PersonalHomeTown,
  PersonalInfo,
  PersonalOnline,
  PersonalProfession,
  PersonalSchoolInfo,
  PersonalVoice,
} from '~/profile/home/PersonalInfo'
import {
  AdInfo,
  MineFunction,
  OperationCustomInfo,
  SignDetailItem,
  SignInInfo,
  UserBasic,
  UserDataTab,
  UserDetailInfo,
  VipInfo,
} from '~/profile/mine/UserDetailInfo'
import { marriageStatusOptions } from '~/profile/optionLabels'
import { VisitorItem, VisitorListInfo } from '~/social/visitors/VisitorItem'
import { VOICE_SECONDS } from '../cdn'
import { bodyText, type Call, CODE, feature, refuse } from '../feature'
import { presenceOf } from '../people/chatUser'
import { friendOf } from '../people/friendOf'
import { type MineTile, mineTiles } from '../people/minePicture'
import { ageOf, type Person } from '../people/Person'
import { blocks, greetings } from '../people/pairs'
import { distanceText } from '../people/positions'
import { SeededRandom } from '../people/random'
import { acquaintancesOf } from '../people/relations'
import { visitInfoOf } from '../people/visitors'
import { pageOf } from './paging'

/** The mine page, home pages and the blacklist. */
export const profile = feature({
  'user/acct/info/myInfo': (call) => UserDetailInfo.write(mineInfo(call)),

  'user/acct/info/homePage': (call) => {
    const person = call.world.person(Number(bodyText(call, 'userId')))
    if (!person?.regComplete) throw refuse(CODE.badRequest, '用户不存在')
    return PersonalInfo.write(homePage(call, person))
  },

  'social/friend/relation/black': (call) => {
    blocks(call.world).set(call.me.id, friendOf(call, call.body.friendId).id, true)
    return null
  },
  'social/friend/relation/recover': (call) => {
    blocks(call.world).set(call.me.id, friendOf(call, call.body.friendId).id, false)
    return null
  },

  'social/friend/relation/visitLog': (call) => VisitorListInfo.write(visitorsOf(call)),
})

/** A few each day, the latest first. */
function visitorsOf(call: Call): VisitorListInfo {
  const { me, world } = call
  const { items, offset, hasMore } = pageOf(call, acquaintancesOf(world, me, 26).reverse())
  const list = items.map((person, i) =>
    VisitorItem.make({
      userId: person.id,
      nickName: person.nickname,
      headPic: person.headPic,
      age: ageOf(person, world.now()),
      sex: person.sex,
      headRealPeople: person.realPerson,
      area: person.city,
      visitCount: 1 + ((person.id + me.id) % 4),
      visitTime: visitTimeText(offset + i),
    }),
  )
  return VisitorListInfo.make({ list, hasMore })
}

const visitTimeText = (place: number) =>
  place < 3
    ? `${7 + 16 * place}分钟前`
    : place < 9
      ? `${place * 2 - 4}小时前`
      : `${Math.ceil((place - 8) / 4)}天前`

function homePage({ me, world }: Call, person: Person): PersonalInfo {
  const random = new SeededRandom(person.id)
  const isHuman = person.kind === 'human'
  const isSelf = person.id === me.id
  const photo = (number: number) => `people/${person.id}/photo-${number}.svg`
  const posts = isHuman ? random.between(0, 12) : 0
  const status = (...answers: string[]) =>
    isHuman ? PersonalBasicStatus.make({ statusDesc: random.pick(answers) }) : null
  const marriage = [...marriageStatusOptions].find(([, label]) => label === person.marriage)

  return PersonalInfo.make({
    userId: person.id,
    nickname: person.nickname,
    headPic: person.headPic,
    age: isHuman ? ageOf(person, world.now()) : 0,
    sex: person.sex,
    birthday: person.birthday,
    mySign: person.signature,
    userType: isHuman ? 'User' : 'AIRobot',
    currentCity: isHuman ? person.city : '',
    ipLocation: isHuman ? person.province : '',
    distance: isSelf || !isHuman ? '' : distanceText(me, person),
    createName: isHuman ? '' : '晚风',
    // The portrait first: it is whom one came to see.
    picList: [person.headPic, ...person.photos],
    latestPostPic: Array.from({ length: posts }, (_, i) => photo(11 + 2 * i)),
    tagList: person.tags,
    postNum: posts,
    userLevel: isHuman ? person.level : null,
    charmLevel: isHuman ? random.between(1, 40) : null,
    marriageStatus: isHuman ? (marriage?.[0] ?? person.marriage) : '',
    vip: person.vip,
    realName: random.chance(0.6),
    headRealPeople: person.realPerson,
    chatUp: !greetings(world).has(me.id, person.id),
    black: blocks(world).has(me.id, person.id),
    targetBlack: blocks(world).has(person.id, me.id),
    freeTime: isHuman && !isSelf && random.chance(0.25),
    homeTown: isHuman ? PersonalHomeTown.make({ homeTownCity: person.hometown }) : null,
    profession: PersonalProfession.make({
      professionName: person.profession,
      incomeText: isHuman ? person.income : '',
    }),
    schoolInfo: isHuman ? PersonalSchoolInfo.make({ education: person.education }) : null,
    voice: random.chance(0.7)
      ? PersonalVoice.make({
          length: VOICE_SECONDS,
          voiceStatus: 'Pass',
          voiceUrl: `people/${person.id}/voice.wav`,
          likeCount: random.between(0, 99),
        })
      : null,
    liveInfo: status('独居', '和朋友合租', '和父母同住'),
    houseInfo: status('已购房', '暂未购房', '打算购房'),
    carInfo: status('已购车', '暂未购车'),
    appointmentInfo: status('愿意见面', '先聊聊看'),
    liveTogetherInfo: status('可以接受', '看感情', '不接受'),
    online: PersonalOnline.make(presenceOf(world, person)),
  })
}

function mineInfo({ me, world, origin }: Call): UserDetailInfo {
  const visitInfo = visitInfoOf(world, me)
  const picture = (name: MineTile) => `${origin}cdn/mine/${name}.svg`
  const tile = (name: MineTile) =>
    MineFunction.make({ icon: picture(name), touchType: mineTiles[name].touchType })
  const advert = (name: MineTile) =>
    AdInfo.make({ resUrl: picture(name), touchType: mineTiles[name].touchType })

  return UserDetailInfo.make({
    userBasic: UserBasic.make({
      userId: String(me.id),
      nickname: me.nickname,
      headPic: me.headPic,
      sex: me.sex,
      headRealPeople: me.realPerson,
      realName: new SeededRandom(me.id).chance(0.6),
      nickColor: me.vip ? '#E8590C' : '',
    }),
    vip: me.vip,
    vipInfo: VipInfo.make({
      opened: me.vip,
      detail: me.vip ? '会员生效中，聊天5折、视频8折' : '会员特权：聊天5折、视频8折等',
    }),
    visitInfo,
    userDataTabList: [UserDataTab.make({ userDataTabType: 'Visit', addCount: visitInfo?.visitCnt ?? 0 })],
    functionList: [tile('tasks'), tile('match'), tile('companions')],
    activityList: [advert('certificate'), advert('stories')],
    adList: [advert('invite'), advert('fate')],
    signInInfo: SignInInfo.make({
      nowDayIndex: 3,
      signDetailList: Array.from({ length: 7 }, (_, i) =>
        SignDetailItem.make({
          awardName: '金币',
          count: `+${10 * (i + 1)}`,
          dayIndex: i + 1,
          pic: `${origin}assets/images/common/icon_coin.png`,
          hasSigned: i < 2,
        }),
      ),
    }),
    userScoreUrl: `${origin}web/score.html`,
    customerUrl: `${origin}web/service.html`,
    withdrawUrl: `${origin}web/income.html`,
    firstRecharge: !me.vip,
    operationCustomInfo: OperationCustomInfo.make({
      operationCustomUrl: `${origin}web/service.html`,
      msgCnt: 1,
    }),
  })
}
