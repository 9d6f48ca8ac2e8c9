import { isLoggedIn } from '~/core/KeyValueStore'
import { invokeNativeBridge, registerNativeHandler } from '~/core/nativeBridge'
import { resumable } from '~/core/resumable'
import { initCrashReporting } from '~/core/sdk/crashReport'
import { sleep } from '~/core/signals'
import { channelCodes, initChannel, initChannelCodes, initRequestHeaderInfo } from '~/net/identity'
import { serviceHub } from '~/net/ServiceHub'
import { heartbeatService } from '~/net/services/HeartbeatService'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { AppLifecycleObserver } from './AppLifecycleObserver'
import { lateInitSdkManager } from './LateInitSdkManager'
import { logged } from './logged'

const GIVE_UP_MS = 10_000
/**
 * Waits for a call to the phone, but not for ever: the start goes on without a phone that never answers. A later answer
 * still counts.
 */
export const notForEver = (work: Promise<unknown>) => Promise.race([work, sleep(GIVE_UP_MS)])

let begun = 0

/**
 * Starts everything that has to wait for the user's consent to the privacy terms. Runs once; after a failure the next
 * call goes on from the step that failed.
 */
export const lateInit = resumable([
  () => {
    begun = performance.now()
    registerNativeHandler('channel', 'changed', refreshChannelCodes)
  },
  () => platform.channels.ready,
  () => notForEver(meetPhone()),
  () => serviceHub.ensureAfterConsent(),
  () => {
    heartbeatService.init()
    new AppLifecycleObserver(heartbeatService)
    setTimeout(startDeferred)
    log(`✅ 应用初始化完成，总耗时: ${Math.round(performance.now() - begun)}ms`)
  },
])

/**
 * Asks the phone for everything that needs the user's consent. All questions run side by side, so that a slow phone is
 * waited for only once.
 */
const meetPhone = () =>
  Promise.all([
    initCrashReporting(),
    logged('Android 厂商推送初始化异常: ', invokeNativeBridge('late_init', 'initPush')),
    logged('通知原生端隐私合规失败: ', platform.channels.invoke('native_location', 'privacyAgreed')),
    initChannel(),
    initChannelCodes(),
    initRequestHeaderInfo(),
  ])

/** Starts the work for which nobody waits. */
async function startDeferred(): Promise<void> {
  if (isLoggedIn()) void logged('心跳服务启动失败: ', heartbeatService.start())
  await logged('LateInitSdkManager 初始化失败: ', lateInitSdkManager.start())
  await logged('刷新 OpenInstall 安装参数失败: ', invokeNativeBridge('channel', 'refreshInstallData'))
  await logged('渠道码刷新失败: ', refreshChannelCodes())
}

async function refreshChannelCodes(): Promise<boolean> {
  await initChannelCodes()
  const { f, e, c } = channelCodes()
  log(`OpenInstall 渠道码已刷新: f=${f}, e=${e}, c=${c}`)
  return true
}
