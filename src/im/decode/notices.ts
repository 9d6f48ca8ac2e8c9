import { isJsonMap, type JsonMap, parseJsonMap } from '~/core/json'
import { asText, firstNonEmptyText } from '../messageTypes/jsonTexts'
import { commandDataAsMap, splitCommandText } from './commands'

/** The data of a notice. Its text is a command text, or the JSON object of the command's data. */
export function noticeContext(text: string): JsonMap | null {
  const command = splitCommandText(text)[0]
  const data = (command && commandDataAsMap(command)) ?? parseJsonMap(text)
  const context = data?.context
  return isJsonMap(context) ? context : parseJsonMap(asText(context))
}

/** The line of a notice account in the list of conversations: who did what, while there are unread notices. */
export function noticePreview(account: string, text: string, unread: number): string {
  const context = noticeContext(text) ?? {}
  const name = asText(context.nickname)
  if (account === 'praiseNoticeSender') {
    if (unread < 1) return '赞你的都在这'
    return name ? `${name} 给你点赞` : '有人给你点赞'
  }
  if (account === 'commentNoticeSender') {
    if (unread < 1) return '评论你的都在这'
    const comment = asText(context.comment)
    if (name) return comment ? `${name}： ${comment}` : name
  }
  const whole = parseJsonMap(text)
  const said = [context.body, context.context, context.content, context.comment, whole?.content, whole?.body]
  // A notice without words of its own gets the name of its kind: nobody wants to read JSON.
  const kind = account === 'systemNoticeSender' ? '系统通知' : '[好友通知]'
  return firstNonEmptyText(said.map(asText), /^\s*[[{]/.test(text) ? kind : text)
}
