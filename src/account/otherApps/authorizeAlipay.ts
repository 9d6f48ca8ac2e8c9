import { isJsonMap, parseString } from '~/core/json'
import { answerOrBack } from '~/core/untilBack'
import { isOhos, platform } from '~/platform/current'
import { log, masked } from '~/platform/log'
import { ChannelError, NOT_IMPLEMENTED } from '~/platform/Platform'
import { showToast } from '~/ui/feedback/toast'

const DONE = '9000'
const CANCELLED = '6001'
const NO_ALIPAY_HERE = '当前平台暂不支持绑定支付宝'

/** Gives whether Alipay is installed. If it isn't, the user has been told. */
export async function hasAlipay(): Promise<boolean> {
  if (isOhos()) {
    showToast('鸿蒙暂不支持绑定支付宝')
    return false
  }
  const answer = await platform.channels.invoke('native_alipay_cycle', 'isAlipayInstalled').catch(failed)
  if (answer !== true) showToast(answer === NOT_IMPLEMENTED ? NO_ALIPAY_HERE : '请先安装支付宝App')
  return answer === true
}

/**
 * Asks Alipay who the user is there; `authInfo` is the request, signed by the service. Gives a code by which the
 * service learns the user's account; null when there is none: the user has been told why, or the page has closed.
 */
export async function authorizeAlipay(authInfo: string, page: AbortSignal): Promise<string | null> {
  if (!authInfo) {
    showToast('获取支付宝授权信息失败')
    return null
  }
  const answer = await answerOrBack(platform.channels.invoke('alipay_sdk', 'auth', { authInfo })).catch(
    failed,
  )
  if (page.aborted) return null
  const { resultStatus, result } = isJsonMap(answer) ? answer : {}
  const details = new URLSearchParams(parseString(result).trim())
  const code = details.get('auth_code')
  log(`支付宝授权: resultStatus=${parseString(resultStatus)}, code=${masked(code)}`)
  if (parseString(resultStatus) === DONE && details.get('result_code') === '200' && code) return code
  showToast(wordsOf(answer, parseString(resultStatus)))
  return null
}

function wordsOf(answer: unknown, status: string): string {
  if (answer === NOT_IMPLEMENTED) return NO_ALIPAY_HERE
  return status === CANCELLED ? '已取消支付宝授权' : '支付宝授权失败，请稍后再试'
}

function failed(error: unknown): string {
  log.error('支付宝调用失败: ', error)
  return error instanceof ChannelError ? error.code : ''
}
