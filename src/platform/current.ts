import type { Platform } from './Platform'

/** The platform on which the app runs. The start sets it before anything else; tests set a fake. */
export let platform: Platform = new Proxy({} as Platform, {
  get(_, name) {
    throw new Error(`No platform yet: ${String(name)} was read before start-up`)
  },
})

export function setPlatform(host: Platform): void {
  platform = host
}

/** Whether the phone runs HarmonyOS; all other systems take the Android branches. */
export const isOhos = (): boolean => platform.name === 'ohos'
export const isNotOhosPlatform = (): boolean => !isOhos()
