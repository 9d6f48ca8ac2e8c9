import { type JsonMap, parseJsonMap } from '~/core/json'
import { asText, firstNonEmptyText, mapIn } from '../messageTypes/jsonTexts'
import { systemNotice } from '../messageTypes/noticeMessages'
import { commandDataAsMap, splitCommandText } from './commands'

/** What a notice is about: its text is a command text, or the JSON object of the command's data. */
export function noticeContext(text: string): JsonMap | null {
  const command = splitCommandText(text)[0]
  const data = (command && commandDataAsMap(command)) ?? parseJsonMap(text)
  return mapIn(data?.context)
}

/** The line of a notice account in the list of conversations; its unread notices say more than the read ones. */
export function noticePreview(account: string, text: string, unread: number): string {
  const context = noticeContext(text) ?? {}
  const name = asText(context.nickname)
  if (account === 'systemNoticeSender') return systemNotice.summary(systemNotice.read(context))
  if (account === 'praiseNoticeSender') {
    if (unread < 1) return '赞你的都在这'
    return name ? `${name} 给你点赞` : '有人给你点赞'
  }
  if (account === 'commentNoticeSender') {
    if (unread < 1) return '评论你的都在这'
    const comment = asText(context.comment)
    if (name) return comment ? `${name}： ${comment}` : name
  }
  return wordsOf(context, text)
}

/** Never the raw JSON: a notice that says nothing itself is named by its kind. */
function wordsOf(context: JsonMap, text: string): string {
  const whole = parseJsonMap(text)
  const said = [context.body, context.context, context.content, context.comment, whole?.content, whole?.body]
  return firstNonEmptyText(said.map(asText), /^\s*[[{]/.test(text) ? '[好友通知]' : text)
}
