import { readFileSync } from 'node:fs'
import { bodyText, CODE, refuse } from '../../call'
import { feature, open } from '../../feature'
import { type FileMaker, html, json } from '../../files'
import { fillIn } from '../../webPage'
import { messengerAccounts, phoneNumbers } from '../account/accountsElsewhere'
import { authCodes, type IdentityProvider } from '../account/authCodes'

const accountsOf: Readonly<Record<IdentityProvider, typeof phoneNumbers>> = {
  weixin: messengerAccounts,
  alipay: messengerAccounts,
  huawei: phoneNumbers,
  carrier: phoneNumbers,
}

const page =
  (name: string): FileMaker =>
  () =>
    html(fillIn(textOf(name), { accounts: () => JSON.stringify(accountsOf) }))
const textOf = (name: string) => readFileSync(new URL(name, import.meta.url), 'utf8')

/** Plays all parties that can tell the app who its user is: WeChat, Alipay, the phone's own account and its carrier. */
export const authorize = feature({
  endpoints: {
    'authorize/code': open((call) => {
      const provider = bodyText(call, 'provider') as IdentityProvider
      const account = bodyText(call, 'account')
      const isKnown =
        Object.hasOwn(accountsOf, provider) && accountsOf[provider].some((one) => one.account === account)
      if (!isKnown) throw refuse(CODE.badRequest, '账号不存在')
      return { code: authCodes(call.world).issue(provider, account) }
    }),
  },
  files: {
    'web/authorize.html': page('authorize.html'),
    'web/carrier.html': page('carrier.html'),
    'web/authorize.js': () => ({
      type: 'text/javascript; charset=utf-8',
      bytes: Buffer.from(textOf('authorize.js')),
    }),
    'web/phone.json': () =>
      json({ phone: phoneNumbers[0]?.account.replace(/^(\d{3})\d{4}/, '$1****') ?? '' }),
  },
  help: () => `Other ways to log in
  WeChat, Alipay, the phone's number and HarmonyOS's account are pages of this service: agreed, refused, failed, silent.
  On each one can choose who one is there: also an account that is banned (code 1113) or given up (code 1114).
  A computer has no card: its browser is asked for the number only while it plays a phone.
  "别人的回答" sends the app an answer to a question that it never asked. A code serves once: code 400.`,
})
