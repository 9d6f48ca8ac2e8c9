import { platform } from '../../current'
import type { PermissionKind } from '../../Platform'
import type { Channel } from './Channel'

const KINDS: Record<string, PermissionKind> = {
  'ohos.permission.CAMERA': 'camera',
  'ohos.permission.MICROPHONE': 'microphone',
  'ohos.permission.LOCATION': 'location',
}

export const ohosPermission: Channel = () => ({
  async request({ permissions: names }: { permissions?: string[] }) {
    const known = (names ?? []).filter((name) => Object.hasOwn(KINDS, name))
    const answers = await platform.permissions.request(...known.map((name) => KINDS[name]!))
    return Object.fromEntries(known.map((name) => [name, answers[KINDS[name]!] === 'granted']))
  },
})
