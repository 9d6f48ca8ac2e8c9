import { bodyText, CODE, feature, refuse } from '../feature'

/** What a real service finds by a review, this one finds by a single word. */
export const IMPROPER_WORD = '违规'

export function refuseImproper(text: string) {
  if (text.includes(IMPROPER_WORD)) throw refuse(CODE.improperText, '内容包含不合适的文字，请修改后再试')
}

export const safety = feature({
  'social/safe/text/check': (call) => {
    refuseImproper(bodyText(call, 'text'))
    return null
  },
})
