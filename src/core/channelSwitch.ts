import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { currentEdition, hasEdition, setEditionCode } from './editions'
import { KeyValueStore } from './KeyValueStore'
import { Notifier } from './Notifier'

export interface ChannelSwitchState {
  readonly cacheSizeText: string
  readonly cacheSizeBytes: number
  readonly loggingOut: boolean
  readonly editionCode: string
  readonly editionName: string
}

/** Takes up the edition that the address names, or that the developer menu has chosen in an earlier run. */
export function restoreTestEdition(): void {
  const code = platform.edition || KeyValueStore.current.readString('current_channel')
  if (!code || !hasEdition(code)) return
  setEditionCode(code)
  log(`从本地存储恢复测试渠道: ${code}`)
}

const editionFields = () => ({ editionCode: currentEdition().code, editionName: currentEdition().name })

/** Shared by the settings page (cache, logout) and the developer menu (edition). */
export class ChannelSwitchNotifier extends Notifier<ChannelSwitchState> {
  constructor() {
    super({ cacheSizeText: '0 KB', cacheSizeBytes: 0, loggingOut: false, ...editionFields() })
  }

  set(fields: Partial<ChannelSwitchState>): void {
    this.patch(fields)
  }

  loadChannel(): void {
    restoreTestEdition()
    this.patch(editionFields())
  }

  /** The edition's servers and keys take effect at the next start. */
  async switchChannel(code: string): Promise<void> {
    if (!hasEdition(code)) return
    setEditionCode(code)
    await KeyValueStore.current.write('current_channel', code)
    this.patch(editionFields())
  }
}

let holder: ChannelSwitchNotifier | null = null
/** Made on first use, so that it shows the edition that start-up has restored. */
export const cacheSizeState = (): ChannelSwitchNotifier => {
  holder ??= new ChannelSwitchNotifier()
  return holder
}
