import type { Platform } from './Platform'

/** The host that the app runs on. Start-up sets it once, before anything else; tests set a fake. */
export let platform: Platform = new Proxy({} as Platform, {
  get(_, name) {
    throw new Error(`No platform yet: ${String(name)} was read before start-up`)
  },
})

export function setPlatform(host: Platform): void {
  platform = host
}

/** HarmonyOS; everything else takes the Android branches. */
export const isOhos = (): boolean => platform.name === 'ohos'
export const isNotOhosPlatform = (): boolean => !isOhos()
