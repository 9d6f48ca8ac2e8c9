import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { ChannelError } from '~/platform/Platform'
import { isJsonMap, type JsonMap, parseString } from './json'

const CHANNEL = 'native_bridge'

/** Calls a method of one of the native side's modules. */
export async function invokeNativeBridge(
  module: string,
  method: string,
  args: object | null = {},
): Promise<unknown> {
  checkNames(module, method)
  try {
    return await platform.channels.invoke(CHANNEL, 'invoke', { module, method, arguments: args ?? {} })
  } catch (error) {
    if (error instanceof ChannelError) {
      log.error(`原生调用失败: ${module}.${method} code=${error.code}, message=${error.message}`)
    }
    throw error
  }
}

type Handler = (args: JsonMap) => unknown
const handlers = new Map<string, Handler>()

/** Sets the handler for a method that the native side calls; it replaces an earlier handler of the same method. */
export function registerNativeHandler(module: string, method: string, handler: Handler): void {
  checkNames(module, method)
  platform.channels.handle(CHANNEL, dispatch)
  handlers.set(`${module.trim()}.${method.trim()}`, handler)
}

async function dispatch(name: string, args: unknown): Promise<unknown> {
  if (name !== 'dispatch') {
    log(`未知原生回调方法: ${name}`)
    return null
  }
  const call = isJsonMap(args) ? args : {}
  const module = parseString(call.module).trim()
  const method = parseString(call.method).trim()
  if (!module || !method) {
    log(`原生回调缺少 module 或 method: ${JSON.stringify(call)}`)
    return null
  }
  const key = `${module}.${method}`
  const handler = handlers.get(key)
  if (!handler) {
    log(`未注册原生回调处理器: ${key}`)
    return null
  }
  try {
    return await handler(isJsonMap(call.arguments) ? call.arguments : {})
  } catch (error) {
    log.error(`处理原生回调失败: ${key}`, error)
    throw error
  }
}

function checkNames(module: string, method: string): void {
  if (!module.trim() || !method.trim()) throw new TypeError('module 和 method 不能为空')
}
