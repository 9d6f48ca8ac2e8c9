import { CpGuideInfo } from '~/social/cp/CpGuideInfo'
import { CpInfo, PrivateIntimateInfo } from '~/social/intimacy/PrivateIntimateInfo'
import { glyphs } from '../../../art/glyphs.mjs'
import { feature } from '../../feature'
import { svg } from '../../files'
import { friendOf } from '../../people/friendOf'
import { FONTS } from '../share/drawing'
import { closeLookPictures } from './closeLookPictures'
import { intimacyOf } from './closeness'
import { areCp, cpTasks } from './cpTasks'
import { privilegesOf, SPACE_LEVEL } from './privileges'

/** How close two people are, and what that gives them. */
export const intimacy = feature({
  endpoints: {
    'social/friend/chat/intimate': (call) => {
      const { world, me, origin } = call
      const friend = friendOf(call, call.body.friendId)
      const intimate = { ...intimacyOf(world, me, friend), ruleUrl: `${origin}web/help/intimacy.html` }
      const { intimateLevel } = intimate
      const tips = areCp(intimateLevel) ? '进入好友空间' : `Lv.${SPACE_LEVEL}开通好友空间`
      return PrivateIntimateInfo.write(
        PrivateIntimateInfo.make({
          intimate,
          cpInfo: CpInfo.make({ intimateLevel, openLevel: SPACE_LEVEL, tips }),
          privilegeList: privilegesOf(me, friend, intimateLevel),
        }),
      )
    },

    'social/friend/cp/guideInfo': (call) => {
      const { world, me } = call
      const friend = friendOf(call, call.body.friendId)
      return CpGuideInfo.write(CpGuideInfo.make({ taskInfo: cpTasks(world).of(me, friend) }))
    },
  },
  files: {
    'cdn/intimacy/': ({ name }) => svg(closeLookPictures[name]?.() ?? drawIcon(name.replace(/\.svg$/, ''))),
  },
  help: () => `Intimacy
  It grows with each message; a chat shows the level, a tap on it what each level gives. From level ${SPACE_LEVEL} on the
  chat also shows a task: three messages bring the two closer.`,
})

/** Draws the sign of a privilege, or the button that leads to a privilege. */
function drawIcon(name: string): string | null {
  if (name === 'go') {
    return (
      '<svg xmlns="http://www.w3.org/2000/svg" width="132" height="44" viewBox="0 0 66 22">' +
      '<rect width="66" height="22" rx="11" fill="#fff"/>' +
      `<text x="33" y="15.500" font-size="12" font-weight="700" text-anchor="middle" fill="#D91E6B" font-family="${FONTS}">去查看</text></svg>`
    )
  }
  if (!Object.hasOwn(glyphs, name)) return null
  return (
    '<svg xmlns="http://www.w3.org/2000/svg" width="80" height="80" viewBox="-4 -4 32 32"><circle cx="12" cy="12" r="16" fill="#FFD9E6"/>' +
    `<g fill="none" stroke="#C43A70" stroke-width="2.2" stroke-linecap="round" stroke-linejoin="round">${glyphs[name]}</g></svg>`
  )
}
