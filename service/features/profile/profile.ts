import { PersonalInfo } from '~/profile/home/PersonalInfo'
import { UserDetailInfo } from '~/profile/mine/UserDetailInfo'
import { bodyText } from '../../call'
import { feature } from '../../feature'
import { svg } from '../../files'
import { isHiddenFrom, personGone } from '../../people/friendOf'
import { personFile } from '../../people/pictures'
import { visits } from '../visitors/visits'
import { editing } from './editing'
import { homePage } from './homePage'
import { drawLevels } from './levels'
import { mineInfo } from './mineInfo'
import { drawMineTile } from './minePicture'

/** The user's own page and the home pages, with people's pictures and voices. */
export const profile = feature({
  endpoints: {
    'user/acct/info/myInfo': (call) => UserDetailInfo.write(mineInfo(call)),

    'user/acct/info/homePage': (call) => {
      const { me, world } = call
      const id = bodyText(call, 'userId')
      const person = world.person(Number(id))
      if (!person?.regComplete || isHiddenFrom(me, person)) throw personGone(id)
      if (!me.wishes.hideHomepageTrace) visits(world).add(me, person)
      return PersonalInfo.write(homePage(call, person))
    },

    ...editing,
  },
  files: {
    'cdn/people/': personFile,
    'cdn/mine/': ({ name, query }) => svg(name === 'levels.svg' ? drawLevels() : drawMineTile(name, query)),
  },
})
