import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { hasEdition, setEditionCode } from './editions'
import { KeyValueStore } from './KeyValueStore'

const KEY = 'current_channel'

/** Shows the edition that the address names, or that was chosen in the developer menu in an earlier run. */
export function restoreChosenEdition(): void {
  const code = platform.edition || KeyValueStore.current.readString(KEY)
  if (!code || !hasEdition(code)) return
  setEditionCode(code)
  log(`从本地存储恢复测试渠道: ${code}`)
}

/** Shows another edition and remembers it. Its servers and keys take effect at the next start. */
export async function chooseEdition(code: string): Promise<void> {
  setEditionCode(code)
  await KeyValueStore.current.write(KEY, code)
}
