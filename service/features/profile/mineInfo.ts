import {
  AdInfo,
  MineFunction,
  OperationCustomInfo,
  UserBasic,
  UserDataTab,
  UserDetailInfo,
  VipInfo,
} from '~/profile/mine/UserDetailInfo'
import type { Call } from '../../call'
import { memberships } from '../vip/memberships'
import { visitInfoOf } from '../visitors/visitInfo'
import { signIns } from '../welfare/signIns'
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
      realName: me.realName,
      nickColor: me.vip ? '#E8590C' : '',
    }),
    vip: me.vip,
    vipInfo: VipInfo.make({
      opened: me.vip,
      detail: me.vip
        ? `会员生效中，还剩${memberships(world).remainingDays(me)}天`
        : '会员特权：聊天5折、视频8折等',
    }),
    visitInfo,
    userDataTabList: [UserDataTab.make({ userDataTabType: 'Visit', addCount: visitInfo?.visitCnt ?? 0 })],
    functionList: [tile('tasks'), tile('match'), tile('companions')],
    activityList: [advert('certificate'), advert('stories')],
    adList: [advert('party'), advert('friends'), advert('invite'), advert('fate')],
    signInInfo: signIns(world).infoOf(me, origin),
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
