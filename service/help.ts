import { SMS_CODE } from './accounts'
import type { Feature } from './feature'
import { demoAccounts } from './people/people'

/** All that a tester must know to try the app against this service. */
export function helpText(url: string, parts: readonly string[], paths: readonly string[]): string {
  return `The local service

Log in with a phone number and the SMS code ${SMS_CODE}:
${demoAccounts.map(({ phone, nickname, sex }) => `  ${phone}  ${nickname} (${sex})`).join('\n')}
  any other mobile number: a new account, whose profile is still to be filled in

${parts.join('\n\n')}
${paths.length > 0 ? `\nWhat the app can ask, below ${url}api/\n${paths.map((path) => `  ${path}`).join('\n')}\n` : ''}`
}

export const helpOf = (features: readonly Feature[], url: string): string[] =>
  features.flatMap(({ parts }) => parts.help?.(url) ?? [])
