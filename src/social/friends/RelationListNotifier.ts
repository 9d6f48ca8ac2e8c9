import { perUser } from '~/core/userScope'
import { noticeEvents } from '~/im/events/noticeEvents'
import type { IntimateBean } from '~/im/models/IntimateBean'
import { post } from '~/net/endpoint'
import { TransportError } from '~/net/TransportError'
import { log } from '~/platform/log'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import { loadIntimacy } from '../intimacy/PrivateIntimateInfo'
import { type ContactUser, ContactUserListInfo } from './ContactUser'

const fetchContactUserList = post('social/friend/relation/linkInfo', ContactUserListInfo).takes<{
  userDataTabType: string
  offset: number
}>()
const dismissFriend = post('social/friend/relation/dismiss').takes<{
  friendId: number
}>()

/** The close friends of the logged-in user. */
export class RelationListNotifier extends PagedListNotifier<ContactUser> {
  constructor(private readonly session: AbortSignal) {
    super({
      signal: session,
      identity: ({ userId }) => userId,
      fetch: async (offset) => {
        const { linkList, hasMore } = await fetchContactUserList(
          { userDataTabType: '', offset },
          { signal: session },
        )
        return { items: linkList, hasMore }
      },
      log: { loaded: (count) => `加载联系人成功: ${count}条`, failed: '加载联系人失败' },
    })
    noticeEvents.listen({ IntimateChange: (news) => this.#changeIntimacy(news) }, { signal: session })
  }

  /** Whoever has ended the friendship stays until the next load: the rows below must not move under the finger. */
  #changeIntimacy({ userIds, intimateLevel, intimateNum }: IntimateBean): void {
    this.updateItems((friend) => {
      if (!userIds.includes(friend.userId)) return friend
      const changeNum = friend.changeNum + intimateNum - friend.num
      return { ...friend, intimateLevel, num: intimateNum, changeNum }
    })
  }

  /** Ends a friendship; the service tells the friend. Rejects when the service refuses. */
  async dismiss(friendId: number): Promise<void> {
    const options = { signal: this.session }
    await dismissFriend({ friendId }, options).catch(async (error) => {
      // The answer may have been lost. Friends who are no longer close to each other show that it was.
      const now =
        error instanceof TransportError && (await loadIntimacy({ friendId }, options).catch(() => null))
      if (!now || now.intimate.intimateNum > 0) throw error
    })
    this.session.throwIfAborted()
    this.removeItems(({ userId }) => userId === friendId)
    log(`删除好友成功: ${friendId}`)
  }
}

export const relationList = perUser((signal) => new RelationListNotifier(signal))
