import { bodyText, CODE, refuse } from '../../call'
import { feature } from '../../feature'

/** A text with this word is refused, in place of what a real service's review would refuse. */
export const IMPROPER_WORD = '违规'

export function refuseImproper(text: string) {
  if (text.includes(IMPROPER_WORD)) throw refuse(CODE.improperText, '内容包含不合适的文字，请修改后再试')
}

export const safety = feature({
  endpoints: {
    'social/safe/text/check': (call) => {
      refuseImproper(bodyText(call, 'text'))
      return null
    },
  },
  help: () => `Improper texts
  code 420: a text with ${IMPROPER_WORD}`,
})
