import { asJsonMap, isJsonMap, type JsonMap } from '~/core/json'
import type { ImMessage } from '~/platform/im'
import { log } from '~/platform/log'
import { reportDiagnostic } from '../connection/reportDiagnostic'
import { type BaseCommandBean, commandDataAsMap, commandDataAsText, readCommands } from '../decode/commands'
import { eventBus } from '../events/eventBus'
import { publishServerEvent } from '../events/serverEvents'
import { parseSegments } from '../models/parseSegments'
import { TplBean } from '../models/TplBean'
import { parseSenderIdNum } from '../userIds'
import { maySendCommand } from './commandSenders'

/** Runs the commands in a message one after another. When an event fails, the others still run. */
export function doWithCommandMessage(
  commandText: string,
  { senderUserId, offline, sentTime }: ImMessage,
): void {
  const sender = parseSenderIdNum(senderUserId)
  for (const command of commandsIn(commandText)) {
    if (!command.msgId || command.data === null) {
      log(`⚠️ 系统命令缺少 ${command.msgId ? 'data' : 'msgId'}，已忽略`)
      continue
    }
    const event = eventIn(command)
    const code = event?.code ?? ''
    if (!maySendCommand(sender, code)) {
      const detail = `senderUserId=${senderUserId}, eventCode=${code}`
      reportDiagnostic(`untrusted:${code}`, detail, 'IM_普通用户发来系统命令')
    } else if (event) {
      const isKnown = publishServerEvent(code, event.context, sender, offline ? sentTime : null)
      log(isKnown ? `📩 收到事件: eventCode=${code}` : `⚠️ 未识别的eventCode: ${code}`)
    } else if (command.msgType === 'Text') {
      handleCommandText(commandDataAsText(command) ?? '')
    } else {
      log(`⚠️ 无法识别的系统命令: msgType=${command.msgType}`)
    }
  }
}

function commandsIn(text: string): BaseCommandBean[] {
  try {
    return readCommands(text)
  } catch (error) {
    log(`⚠️ 系统命令无法读取: ${error}`)
    return []
  }
}

/** The event in a command, which may also be an animation; null for other commands. */
function eventIn(command: BaseCommandBean): { code: string; context: JsonMap } | null {
  const data = commandDataAsMap(command)
  if (!data) return null
  if (command.msgType === 'Animation') return { code: 'ANIMATION', context: data }
  const { eventCode: code, context } = data
  if (command.msgType !== 'Event' || typeof code !== 'string' || code === '') return null
  return { code, context: isJsonMap(context) ? context : data }
}

function handleCommandText(text: string): void {
  try {
    for (const template of parseRichTextSegments(text)) eventBus.publish('publicTextMessage', template)
  } catch (error) {
    log.error('解析文本消息失败: ', error)
  }
}

/**
 * The templates in a JSON text. The text may hold one template, a list of them, or the same once more encoded as a
 * text.
 */
export function parseRichTextSegments(text: string) {
  let value: unknown = JSON.parse(text)
  if (typeof value === 'string') value = JSON.parse(value)
  const list = Array.isArray(value) ? value : [value]
  return list
    .map((one) => TplBean.read(asJsonMap(one)))
    .filter((template) => template.textTpl !== '')
    .map(parseSegments)
}
