import { type JsonMap, parseString } from '~/core/json'
import { shell } from '~/core/shell'
import { log } from '~/platform/log'
import { ApiError } from './ApiError'
import type { HttpRequest } from './http'
import type { ResponseEnvelope } from './ResponseEnvelope'

/** What the app does for a code other than success, before the request fails with it. */
interface BusinessCodeHandler {
  readonly code: number
  /** What a refusal without words of its own says, where that is more than that the request has failed. */
  readonly defaultMessage?: string
  handle(envelope: ResponseEnvelope, request: HttpRequest): void
}

const handlers: readonly BusinessCodeHandler[] = [
  {
    code: 500,
    defaultMessage: '登录已过期，请重新登录',
    handle: ({ message }, request) => endSession(request, message || '登录已过期，请重新登录'),
  },
  {
    code: 501,
    handle({ message }, { silentCodes, quiet }) {
      if (message && !quiet && !silentCodes.includes(501)) shell.toast(message)
      log(`通用 Toast 错误（业务码 501）: ${message}`)
    },
  },
  {
    code: 505,
    handle: ({ errorData }, { quiet }) => {
      if (!quiet) showServerDialog(errorData ?? {})
    },
  },
  { code: 403, defaultMessage: '无权限访问', handle() {} },
]

/** Codes for which no toast is shown: their handler, or the page that has asked, tells the user. */
export const silentCodes: readonly number[] = [500, 1001, 1011, 1010, 1303, 1307, 1113, 1114, 501, 505, 2502]

/** Does what the code of an answer asks for, and throws it as an `ApiError`. */
export function refuse(envelope: ResponseEnvelope, request: HttpRequest): never {
  const { code, message, errorData } = envelope
  const handler = handlers.find((one) => one.code === code)
  if (handler) handler.handle(envelope, request)
  else log(`业务错误: ${code} - ${message}`)
  throw new ApiError(code, message ?? '', errorData, handler?.defaultMessage)
}

/**
 * Ends the login session under which the request was sent. A late answer to an earlier session must not end the present
 * one.
 */
export function endSession(request: HttpRequest, message: string): void {
  if (request.ofCurrentSession()) shell.sessionExpired(message)
}

function showServerDialog(data: JsonMap): void {
  const text = (key: string) => parseString(data[key])
  log(`通用弹窗错误（业务码 505）: ${text('title')} - ${text('content')}`)
  if (!text('content')) return
  shell.serverDialog({
    title: text('title') || '提示',
    content: text('content'),
    picture: text('picUrl') || null,
    confirmText: text('touchText') || '确定',
    cancelText: (data.cancelBtnText ?? null) === null ? null : text('cancelBtnText') || '取消',
    dismissible: text('cancelable').toLowerCase() === 'true',
    touchType: text('touchType'),
    touchValue: text('touchValue'),
  })
}
