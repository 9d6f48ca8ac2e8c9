import { PersonalInfo } from '~/profile/home/PersonalInfo'
import { UserDetailInfo } from '~/profile/mine/UserDetailInfo'
import { bodyText, CODE, refuse } from '../../call'
import { feature } from '../../feature'
import { svg } from '../../files'
import { isHiddenFrom } from '../../people/friendOf'
import { personFile } from '../../people/pictures'
import { textPage } from '../../textPage'
import { visits } from '../visitors/visits'
import { editing } from './editing'
import { homePage } from './homePage'
import { drawLevels } from './levels'
import { mineInfo } from './mineInfo'
import { drawMineTile } from './minePicture'

/** The mine page and the home pages, with everybody's pictures and voice. */
export const profile = feature({
  endpoints: {
    'user/acct/info/myInfo': (call) => UserDetailInfo.write(mineInfo(call)),

    'user/acct/info/homePage': (call) => {
      const person = call.world.person(Number(bodyText(call, 'userId')))
      if (!person?.regComplete || isHiddenFrom(call.me, person)) throw refuse(CODE.badRequest, '用户不存在')
      if (!call.me.wishes.hideHomepageTrace) visits(call.world).add(call.me, person)
      return PersonalInfo.write(homePage(call, person))
    },

    ...editing,
  },
  files: {
    'cdn/people/': personFile,
    'cdn/mine/': ({ name, query }) =>
      svg(drawMineTile(name, query) ?? drawLevels(name.replace(/^levels-|\.svg$/g, ''))),
    'web/score.html': textPage(
      '社交礼仪分',
      `
你的礼仪分：96分，超过了八成的朋友。
# 怎么加分
资料真实、按时赴约、好好回复每一次打招呼，都会慢慢加分。
# 怎么会扣分
辱骂、骚扰、发送广告或被多人举报，会扣分。低于60分，打招呼的次数会减少。
# 分数有什么用
分数高的人，会被更多合适的人看见。`,
    ),
    'web/income.html': textPage(
      '提现',
      `
可提现：¥128.50
# 从哪里来
别人为和你聊天、通话或送你礼物花的金币，会按比例变成你的收益。
# 怎么提现
完成实名认证并绑定支付宝后，满50元可以提现，1到3个工作日到账。`,
    ),
  },
})
