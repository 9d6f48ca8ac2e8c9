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
import { editionOf } from '../share/drawing'
import { memberships } from '../vip/memberships'
import { visitInfoOf } from '../visitors/visitInfo'
import { signIns } from '../welfare/signIns'
import { type MineTile, mineTileAddress, mineTiles, type Tile } from './minePicture'

/** What the user's own page shows and offers. */
export function mineInfo(call: Call): UserDetailInfo {
  const { me, world, origin } = call
  const visitInfo = visitInfoOf(world, me)
  const tile = (name: MineTile, size?: Tile['size']) =>
    MineFunction.make({
      icon: origin + mineTileAddress(name, size),
      touchType: mineTiles[name].touchType,
    })
  const advert = (name: MineTile) => {
    const { touchType, page }: Tile = mineTiles[name]
    return AdInfo.make({
      resUrl: origin + mineTileAddress(name),
      touchType,
      touchValue: page ? `${origin}web/${page}` : '',
    })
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
    functionList:
      editionOf(call).code === 'nolo'
        ? [tile('tasks', [158, 137]), tile('films', [158, 65]), tile('companions', [158, 65])]
        : [tile('tasks'), tile('films'), tile('companions')],
    activityList: [advert('certificate'), advert('stories')],
    adList: [advert('party'), advert('friends'), advert('invite'), advert('fate')],
    signInInfo: signIns(world).infoOf(me, origin),
    userScoreUrl: `${origin}web/score.html`,
    customerUrl: `${origin}web/help.html`,
    withdrawUrl: `${origin}web/income.html`,
    firstRecharge: !world.ledger.hasBought(me.id),
    operationCustomInfo: OperationCustomInfo.make({
      userType: me.sex === 'Female' ? 'Manager' : '',
      operationCustomUrl: `${origin}web/service.html`,
      msgCnt: 1,
    }),
  })
}
