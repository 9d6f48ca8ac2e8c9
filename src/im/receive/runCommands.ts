import { asJsonMap, isJsonMap, type JsonMap } from '~/core/json'
import type { ImMessage } from '~/platform/im'
import { log } from '~/platform/log'
import { reportDiagnostic } from '../connection/reportDiagnostic'
import { commandDataAsMap, commandDataAsText, splitCommandText } from '../decode/commands'
import { eventBus, lookupEventMessageType } from '../events/eventBus'
import { EventPayloadRegistry } from '../events/eventPayloads'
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
    else if (command.msgType === 'Animation' && data) handleAnimationMessage(data)
  }
}

function handlePushEvent(data: JsonMap): void {
  const code = data.eventCode
  if (!code) return
  try {
    if (typeof code !== 'string') throw new Error('eventCode 不是文本')
    const kind = lookupEventMessageType(code)
    if (!kind) {
      log(`⚠️ 未识别的eventCode: ${code}, 无对应EventMessageType`)
      return
    }
    const source = isJsonMap(data.context) ? data.context : data
    const decoder = EventPayloadRegistry.decoderOf(kind)
    const payload = decoder ? decoder.read(source) : source
    log(`📩 事件解析成功: eventCode=${code}, parsedData=${decoder ? decoder.print(payload) : '{…}'}`)
    eventBus.publish(kind, payload as never)
  } catch (error) {
    log.error('解析事件消息失败: ', error)
  }
}

function handleAnimationMessage(data: JsonMap): void {
  try {
    eventBus.publish('ANIMATION', EventPayloadRegistry.decoderOf('ANIMATION')?.read(data) as never)
  } catch (error) {
    log.error('解析动画消息失败: ', error)
  }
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
