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
import type { Call } from '../../call'
import { hasRealName } from '../../people/traits'
import { visitInfoOf } from '../visitors/visitInfo'
import { type MineTile, mineTiles, type Tile } from './minePicture'

/** The user's own page, and what it offers. */
export function mineInfo({ me, world, origin }: Call): UserDetailInfo {
  const visitInfo = visitInfoOf(world, me)
  const picture = (name: MineTile) => `${origin}cdn/mine/${name}.svg`
  const tile = (name: MineTile) =>
    MineFunction.make({ icon: picture(name), touchType: mineTiles[name].touchType })
  const advert = (name: MineTile) => {
    const { touchType, page }: Tile = mineTiles[name]
    return AdInfo.make({ resUrl: picture(name), touchType, touchValue: page ? `${origin}web/${page}` : '' })
  }

  return UserDetailInfo.make({
    userBasic: UserBasic.make({
      userId: String(me.id),
      nickname: me.nickname,
      headPic: me.headPic,
      sex: me.sex,
      headRealPeople: me.realPerson,
      realName: hasRealName(me),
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
    adList: [advert('party'), advert('friends'), advert('invite'), advert('fate')],
    signInInfo: SignInInfo.make({
      nowDayIndex: me.hasPast ? 3 : 1,
      signDetailList: Array.from({ length: 7 }, (_, i) =>
        SignDetailItem.make({
          awardName: '金币',
          count: `+${10 * (i + 1)}`,
          dayIndex: i + 1,
          pic: `${origin}assets/images/common/icon_coin.png`,
          hasSigned: me.hasPast && i < 2,
        }),
      ),
    }),
    userScoreUrl: `${origin}web/score.html`,
    customerUrl: `${origin}web/help.html`,
    withdrawUrl: `${origin}web/income.html`,
    firstRecharge: !me.vip,
    operationCustomInfo: OperationCustomInfo.make({
      operationCustomUrl: `${origin}web/service.html`,
      msgCnt: 1,
    }),
  })
}
