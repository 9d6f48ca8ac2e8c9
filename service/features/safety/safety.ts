import { cutText } from '~/core/characters'
import { bodyText, CODE, refuse } from '../../call'
import { feature } from '../../feature'

/** A text with this word is refused, as a real service's review refuses improper texts. */
export const IMPROPER_WORD = '违规'

export function refuseImproper(text: string) {
  if (text.includes(IMPROPER_WORD)) throw refuse(CODE.improperText, '内容包含不合适的文字，请修改后再试')
}

/** Refuses a text that is longer than the app's forms allow: a request may come from elsewhere. */
export function refuseLong(text: string, most: number) {
  if (cutText(text, most) !== text) throw refuse(CODE.badRequest, `最多${most}个字`)
}

const invisible = /[\p{Cc}\p{Z}\p{M}\p{Default_Ignorable_Code_Point}\u2800]/gu
const serviceNames = /官方|客服|小助手|管理员|系统|平台|安全中心|暖屿/

/** Refuses a name that shows nothing, is too long or improper, or sounds like the service's own. */
export function refuseBadName(name: string) {
  const seen = name.normalize('NFKC').replace(invisible, '')
  if (seen === '') throw refuse(CODE.badRequest, '昵称不能为空')
  refuseLong(name, 10)
  refuseImproper(name)
  if (serviceNames.test(seen.replace(/\p{P}/gu, ''))) {
    throw refuse(CODE.badRequest, '昵称不能冒充官方，请换一个')
  }
}

export const safety = feature({
  endpoints: {
    'social/safe/text/check': (call) => {
      refuseImproper(bodyText(call, 'text'))
      return null
    },
  },
  help: () => `Improper texts
  code 420: a text with ${IMPROPER_WORD}
  code 400: a name with 官方, 客服 or the like`,
})
