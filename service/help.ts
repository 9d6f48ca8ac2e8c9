import { SMS_CODE } from './accounts'
import { broken } from './Faults'
import { CHAT_WORDS, refusals } from './features/chatWords'
import { IMPROPER_WORD } from './features/safety'
import { demoAccounts } from './people/people'

/** All that one must know to try the app against this service; `paths` are the endpoints it answers. */
export function helpText(paths: readonly string[], url = 'http://127.0.0.1:8787/'): string {
  return `The local service

Log in with a phone number and the SMS code ${SMS_CODE}:
${demoAccounts.map(({ phone, nickname, sex }) => `  ${phone}  ${nickname} (${sex})`).join('\n')}
  any other mobile number: a new account, whose profile is still to be filled in

Refusals that can be had at any time:
  code 1113  account is banned            log in as 13800001113
  code 1114  cancellation is pending      log in as 13800001114 (withdraw it, and the login works)
  code 421   wrong SMS code               any code but ${SMS_CODE}
  code 420   improper text                a text with ${IMPROPER_WORD}
  code 500   session has ended            log in with the same number in another window
  code 404   endpoint is missing          an unknown path
  code 2501  AI companion is gone         open the chat with 1000000999
Men pay for their messages to women after a few free ones. In a private chat one can also write
  #${Object.keys(refusals).join(', #')}    to be refused with that code
  ${CHAT_WORDS.masked}    for a text that comes back changed
  ${CHAT_WORDS.onlySender}    for a message that nobody else gets, at no cost
  ${CHAT_WORDS.money}    for a warning under the message

Every other code, and every failure on the way, can be ordered for the next call of an endpoint:
  curl -d '{"path":"user/app/findNews","code":505,"message":"","errorData":{"content":"你好"}}' ${url}control
  curl -d '{"path":"user/app/findNews","broken":"lost","delay":3000}' ${url}control
      broken: ${Object.keys(broken).join(', ')}; a delay in ms alone makes it slow
  curl -d '{"path":"social/friend/chat/chatUp","code":1011}' ${url}control
      the next greeting lacks the coins for it; with 1010 it is for VIPs only
  curl -d '{"line":1,"up":false}' ${url}control
      takes down /api/ (line 1) or /line2/api/ (line 2)
${paths.length > 0 ? `\nEndpoints:\n${paths.map((path) => `  ${path}\n`).join('')}` : ''}`
}
