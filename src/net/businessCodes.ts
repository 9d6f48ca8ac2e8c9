import { type JsonMap, parseString } from '~/core/json'
import { shell } from '~/core/shell'
import { log } from '~/platform/log'
import { ApiError } from './ApiError'
import type { HttpRequest } from './http'
import type { ResponseEnvelope } from './ResponseEnvelope'
import { markAsTold } from './toldFailures'

/** What the app does for a code other than success, before the request fails with it. */
interface BusinessCodeHandler {
  readonly code: number
  /** What a refusal without words of its own says, where that is more than that the request has failed. */
  readonly defaultMessage?: string
  /** Gives whether the user knows of the refusal by now. */
  handle(envelope: ResponseEnvelope, request: HttpRequest): boolean
}

/** With this code the service sends a dialog, such as for an invitation that has ended. */
export const HAS_DIALOG = 505

const handlers: readonly BusinessCodeHandler[] = [
  {
    code: 500,
    defaultMessage: '登录已过期，请重新登录',
    handle: ({ message }, request) => endSession(request, message || '登录已过期，请重新登录'),
  },
  {
    code: 501,
    handle({ message }, { quiet }) {
      const isShown = Boolean(message) && !quiet
      if (isShown) shell.toast(message ?? '')
      log(`通用 Toast 错误（业务码 501）: ${message}`)
      return isShown
    },
  },
  {
    code: HAS_DIALOG,
    handle: ({ errorData }, { quiet }) => !quiet && showServerDialog(errorData ?? {}),
  },
  { code: 403, defaultMessage: '无权限访问', handle: () => false },
]

/** Does what the code of an answer asks for, and throws it as an `ApiError`. */
export function refuse(envelope: ResponseEnvelope, request: HttpRequest): never {
  const { code, message, errorData } = envelope
  const handler = handlers.find((one) => one.code === code)
  // A refusal with a dialog has its reason there.
  const sent = (code === HAS_DIALOG && parseString(errorData?.content)) || message || ''
  const error = new ApiError(code, sent, errorData, handler?.defaultMessage)
  if (!handler) log(`业务错误: ${code} - ${message}`)
  else if (handler.handle(envelope, request)) markAsTold(error)
  throw error
}

/**
 * Ends the login session under which the request was sent. A late answer to an earlier session must not end the present
 * one. False when nobody was logged in: a login that is refused this way ends nothing, and its user knows nothing yet.
 */
export function endSession({ ofCurrentSession }: HttpRequest, message: string): boolean {
  if (ofCurrentSession?.()) shell.sessionExpired(message)
  return ofCurrentSession !== null
}

/** Shows the dialog that the service sends with a refusal; false when there is none. */
function showServerDialog(data: JsonMap): boolean {
  const text = (key: string) => parseString(data[key])
  log(`通用弹窗错误（业务码 505）: ${text('title')} - ${text('content')}`)
  if (!text('content')) return false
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
  return true
}

/** The same for whoever has asked quietly, and wants the user to know after all. */
export const showDialogOf = (error: unknown): boolean =>
  error instanceof ApiError && error.code === HAS_DIALOG && showServerDialog(error.data ?? {})
