import { teenagerModeState } from '~/core/appState'
import { guarded } from '~/core/guarded'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { invokeNativeBridge } from '~/core/nativeBridge'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { ApiError } from '~/net/ApiError'
import { HAS_DIALOG, showDialogOf } from '~/net/businessCodes'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { tellFailure } from '~/ui/feedback/errors'
import { showClipboardPermissionNoticeOnce } from '~/ui/helpers/showClipboardPermissionNoticeOnce'
import { ShareApi } from './shareApi'

/** With these the service refuses what is no code of its own. */
const UNKNOWN_CODE = [-1, 501]
/** The key for the last code that was sent to the service, or that the user copied here for others. */
const LAST = 'last_help_code'
/** The code of a refusal: the user has to log in again. */
const LOGIN_EXPIRED = 500

const READS_CLIPBOARD = 'check_clipboard_enable'

/** Whether the app may read the clipboard, which the user can forbid on this device. */
export const mayReadClipboard = (): boolean => KeyValueStore.current.readBool(READS_CLIPBOARD) ?? true
export const allowClipboard = (may: boolean): Promise<void> =>
  KeyValueStore.current.write(READS_CLIPBOARD, may)

/** Gives the first code in a text with its marks, such as "#LAMP7#"; empty when there is none. */
export const helpCodeIn = (text: string): string => /#[a-zA-Z0-9]+#/.exec(text)?.[0] ?? ''

/** Stores a code that needn't be sent to the service: one that was sent already, or the user's own. */
export async function rememberHelpCode(code: string): Promise<void> {
  await KeyValueStore.current.write(LAST, code)
}

/**
 * Looks for an invitation code, which came with the installation or is in the clipboard, and opens what the user was
 * invited to. Nothing else from the clipboard leaves the phone.
 */
export const handleChannelCodeAndClipboard = guarded(
  async (login: AbortSignal) => {
    // A code that comes while the app is locked for a child is left for later.
    if (teenagerModeState().state.enabled) return
    const channelCode = await readRpCode()
    const copied = channelCode ? '' : await readClipboard(login)
    const code = channelCode ? `#${channelCode}#` : helpCodeIn(copied)
    const isKnown = !channelCode && code === KeyValueStore.current.readString(LAST)
    if (!code || isKnown || login.aborted) return
    const answer = ShareApi.checkShareCode({ code }, { signal: login })
    const isAnswered = await answer.then(
      () => true,
      (error) => error instanceof ApiError && error.code !== LOGIN_EXPIRED,
    )
    // What is lost is sent again when the user comes back, or has a line: a phone often has none yet as they return.
    if (isAnswered) {
      if (channelCode) await tellChannel('clearRpCode', '清空原生 rpCode 失败: ')
      await rememberHelpCode(code)
    } else moments.networkBack.add(() => handleChannelCodeAndClipboard(login), { once: true, signal: login })
    // An invitation that is refused with a dialog may count later, or for another user, when it is copied again. No other
    // refusal says that the text is one: it may be anything that the user has copied for themselves.
    const isInvitation = await answer.then(
      (action) => action !== null,
      (error) => error instanceof ApiError && error.code === HAS_DIALOG,
    )
    if (copied && isInvitation) {
      await clearClipboard(copied).catch((error) => log.error('清空剪贴板失败: ', error))
    }
    const action = await answer
    if (action?.touchType && !login.aborted) void handleTouchAction(action.touchType, action.touchValue)
  },
  (error) => {
    log.error('处理渠道码/剪贴板口令失败: ', error)
    if (!(error instanceof ApiError) || UNKNOWN_CODE.includes(error.code)) return
    if (!showDialogOf(error) && error.reason) tellFailure(error)
  },
)

async function readRpCode(): Promise<string> {
  const code = await tellChannel('getRpCode', '读取原生渠道码失败: ')
  return typeof code === 'string' ? code.trim() : ''
}

/** Reads the clipboard; gives an empty text when the user doesn't want that. */
async function readClipboard(login: AbortSignal): Promise<string> {
  if (!mayReadClipboard()) return ''
  if ((await tellChannel('shouldReadClipboard', '检查原生剪贴板元数据失败: ')) !== true) return ''
  if (!(await showClipboardPermissionNoticeOnce(login))) return ''
  return platform.clipboard.read()
}

/** Empties the clipboard, unless the user has copied something else since. */
async function clearClipboard(text: string): Promise<void> {
  if ((await platform.clipboard.read()) !== text) return
  if ((await tellChannel('clearClipboard', '清空原生剪贴板失败: ')) !== true)
    await platform.clipboard.write('')
  // Whoever copies the code again wants to open it again. Not every phone lets it be cleared.
  if ((await platform.clipboard.read()) !== text) await rememberHelpCode('')
}

/** Calls the phone app about codes and the clipboard. Null when the call fails or has no answer. */
const tellChannel = (method: string, failure: string): Promise<unknown> =>
  invokeNativeBridge('channel', method).catch((error) => {
    log.error(failure, error)
    return null
  })
