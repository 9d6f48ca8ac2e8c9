import { asJsonMap, isJsonMap, type JsonMap } from '~/core/json'
import type { ImMessage } from '~/platform/im'
import { log } from '~/platform/log'
import { reportDiagnostic } from '../connection/reportDiagnostic'
import { commandDataAsMap, commandDataAsText, splitCommandText } from '../decode/commands'
import { eventBus } from '../events/eventBus'
import { publishServerEvent } from '../events/serverEvents'
import { parseSegments } from '../models/parseSegments'
import { TplBean } from '../models/TplBean'
import { isTrustedCommand } from './trustedCommands'

/** Runs the commands that a message of the service carries, one after another; a failed event drops only itself. */
export function doWithCommandMessage(commandText: string, message: ImMessage): void {
  for (const command of splitCommandText(commandText)) {
    if (!command.msgId || command.data === null) continue
    const data = commandDataAsMap(command)
    const eventCode = typeof data?.eventCode === 'string' ? data.eventCode : ''
    if (!isTrustedCommand(command, eventCode, message)) {
      const sender = message.senderUserId
      reportDiagnostic(
        `untrusted:${eventCode}`,
        `senderUserId=${sender}, eventCode=${eventCode}`,
        'IM_普通用户发来系统命令',
      )
      continue
    }
    if (command.msgType === 'Text') handleCommandText(commandDataAsText(command) ?? '')
    else if (command.msgType === 'Event' && data) handlePushEvent(data)
    else if (command.msgType === 'Animation' && data) publishServerEvent('ANIMATION', data)
  }
}

function handlePushEvent(data: JsonMap): void {
  const { eventCode, context } = data
  if (typeof eventCode !== 'string' || eventCode === '') return
  const isKnown = publishServerEvent(eventCode, isJsonMap(context) ? context : data)
  log(isKnown ? `📩 收到事件: eventCode=${eventCode}` : `⚠️ 未识别的eventCode: ${eventCode}`)
}

function handleCommandText(text: string): void {
  try {
    for (const template of parseRichTextSegments(text)) eventBus.publish('publicTextMessage', template)
  } catch (error) {
    log.error('解析文本消息失败: ', error)
  }
}

/** The templates in a JSON text, which may hold one, a list of them, or that same text once more encoded. */
export function parseRichTextSegments(text: string) {
  let value: unknown = JSON.parse(text)
  if (typeof value === 'string') value = JSON.parse(value)
  const list = Array.isArray(value) ? value : [value]
  return list
    .map((one) => TplBean.read(asJsonMap(one)))
    .filter((template) => template.textTpl !== '')
    .map(parseSegments)
}
