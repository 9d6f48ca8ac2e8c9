import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import type { TouchEffects } from '~/navigation/touchActions'
import { isNoticeConversation } from './serviceAccounts'

export const pages = {
  systemMessageList: page('/system-message-list/:targetId', {
    load: () => import('./views/notices/SystemMessageListPage'),
    // A link may name anybody, whose messages would then look like notices of the service.
    read: ({ id }) => ({ targetId: isNoticeConversation(id) ? id : 'systemNoticeSender' }),
    feature: '即时消息',
  }),
}

export const openSystemMessageList = (targetId: string) =>
  push(`/system-message-list/${encodeURIComponent(targetId)}`)

export const touchActions: TouchEffects = {
  SystemNotice: () => openSystemMessageList('systemNoticeSender'),
  FriendNotice: () => openSystemMessageList('friendNoticeSender'),
}
