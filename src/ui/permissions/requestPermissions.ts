import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import { isAllowed, type PermissionKind, type PermissionStatus } from '~/platform/Platform'
import { showConfirmDialog } from '../dialogs/showConfirmDialog'
import { showPermissionNotice } from './showPermissionNotice'

export type PermissionAnswers = Partial<Record<PermissionKind, PermissionStatus>>

const storageUse = '用于上传、更换头像、上传照片、发送和保存图片功能，需要申请'

/** The words that explain each permission to the user before the system asks for it. */
const uses: Partial<Record<PermissionKind, { name: string; use: string }>> = {
  camera: {
    name: '相机',
    use: '仅用于拍摄照片作为头像和封面上传、发送图片、视频通话时、拍同款时录制视频。',
  },
  microphone: {
    name: '麦克风',
    use: '仅用于发送语音消息、上传语音签名、音视频通话、家族语音房上麦发言需要。',
  },
  storage: { name: '存储', use: `${storageUse}存储权限。` },
  photos: { name: '相册', use: `${storageUse}相册权限。` },
  videos: { name: '相册', use: `${storageUse}相册权限。` },
  location: {
    name: '位置',
    use: '根据当前你所在的城市，仅用于为你匹配附近城市的用户，个人主页等基本信息的展示。',
  },
}

/**
 * Asks for those permissions that the user has not granted yet, and says what they are for. A notice says so while the
 * system asks; with `askFirst` a dialog does before, and after a refusal there the system doesn't ask.
 */
export async function requestPermissionsWithRationale(
  kinds: readonly PermissionKind[],
  { askFirst = false, signal }: { askFirst?: boolean; signal?: AbortSignal } = {},
): Promise<PermissionAnswers> {
  if (isOhos()) return requestOhosPermissions(kinds)
  const result: PermissionAnswers = {}
  for (const kind of kinds) result[kind] = await platform.permissions.status(kind)
  const missing = kinds.filter((kind) => !isAllowed(result[kind]))
  if (missing.length === 0) return result

  const known = new Map(missing.flatMap((kind) => (uses[kind] ? [[uses[kind].name, uses[kind].use]] : [])))
  const title = `${[...known.keys()].join('、')}权限使用说明`
  const text = [...known.values()].join('\n')
  let hideNotice = () => {}
  if (known.size > 0) {
    log(`权限说明: ${title}`)
    if (askFirst) {
      const agreed = await showConfirmDialog(text, {
        title,
        confirmText: '同意并继续',
        cancelText: '不同意',
        dismissible: false,
        signal,
      })
      if (!agreed) return { ...result, ...Object.fromEntries(missing.map((kind) => [kind, 'denied'])) }
    } else hideNotice = showPermissionNotice(title, text)
  }
  try {
    return { ...result, ...(await platform.permissions.request(...missing)) }
  } finally {
    hideNotice()
  }
}

export function allPermissionsGranted(answers: PermissionAnswers): boolean {
  return Object.values(answers).every(isAllowed)
}

const ohosNames: Partial<Record<PermissionKind, string>> = {
  camera: 'ohos.permission.CAMERA',
  microphone: 'ohos.permission.MICROPHONE',
  location: 'ohos.permission.LOCATION',
}

/** Asks for permissions on HarmonyOS. Those that it has no name for need none there. */
async function requestOhosPermissions(kinds: readonly PermissionKind[]): Promise<PermissionAnswers> {
  const permissions = kinds.flatMap((kind) => ohosNames[kind] ?? [])
  let granted: Record<string, unknown> = {}
  if (permissions.length > 0) {
    try {
      const answer = await platform.channels.invoke('native_ohos_permission', 'request', { permissions })
      granted = (answer ?? {}) as Record<string, unknown>
    } catch (error) {
      log.error('request 失败 ', error)
    }
  }
  return Object.fromEntries(
    kinds.map((kind) => {
      const name = ohosNames[kind]
      return [kind, !name || granted[name] === true ? 'granted' : 'denied']
    }),
  )
}
