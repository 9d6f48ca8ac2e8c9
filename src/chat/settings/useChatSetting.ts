import { AsyncNotifier } from '~/core/AsyncNotifier'
import { sleep } from '~/core/signals'
import { usePageShown } from '~/navigation/usePage'
import { usePageLoad } from '~/navigation/usePageLoad'
import { chatApi } from '../chatApi'
import { ChatSettingDetailInfo } from '../models/ChatSettingDetailInfo'

/** How long whoever blocks somebody waits for the settings: they may be in a hurry. */
const PATIENCE_MS = 2000

/** The user's settings for the chat with somebody. */
class ChatSetting extends AsyncNotifier<ChatSettingDetailInfo> {
  constructor(friendId: number, page: AbortSignal) {
    // Of somebody without a number the service knows nothing.
    const load = async (signal: AbortSignal) =>
      friendId > 0 ? chatApi.detail({ targetUserId: friendId }, { signal }) : ChatSettingDetailInfo.make()
    super(load, page)
  }

  /** Gives whether the person is blocked, once the service has said so. Without an answer they count as not blocked. */
  async isBlack(): Promise<boolean> {
    const answered = this.loadIfNeeded().then(() => this.settled())
    await Promise.race([answered, sleep(PATIENCE_MS)])
    return this.state.data?.blacklistSign ?? false
  }

  /** Shows at once that the person is blocked or unblocked, after the service has taken the change. */
  blackChanged(blacklistSign: boolean): void {
    this.publish({
      phase: 'data',
      data: { ...(this.state.data ?? ChatSettingDetailInfo.make()), blacklistSign },
    })
    // An answer that is on its way may be older than the change, so the settings are loaded again.
    void this.load()
  }
}

/** Loads the settings, and again when another page has closed: the person may have been blocked there. */
export function useChatSetting(friendId: number) {
  const [{ data }, setting] = usePageLoad((page) => new ChatSetting(friendId, page), '')
  usePageShown(() => void setting.load())
  return { detail: data, setting }
}
