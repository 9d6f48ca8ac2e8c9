import { perUser } from '~/core/userScope'
import { post } from '~/net/endpoint'
import { log } from '~/platform/log'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import { type ContactUser, ContactUserListInfo } from './ContactUser'

const fetchContactUserList = post('social/friend/relation/linkInfo', ContactUserListInfo).takes<{
  userDataTabType: string
  offset: number
}>()
const dismissFriend = post('social/friend/relation/dismiss', undefined, { untoasted: true }).takes<{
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
  }

  /** Ends a friendship; the service tells the friend. Rejects when the service refuses. */
  async dismiss(friendId: number): Promise<void> {
    await dismissFriend({ friendId }, { signal: this.session })
    this.session.throwIfAborted()
    this.removeItems(({ userId }) => userId === friendId)
    log(`删除好友成功: ${friendId}`)
  }
}

export const relationList = perUser((signal) => new RelationListNotifier(signal))
