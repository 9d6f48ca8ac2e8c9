import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import type { TouchEffects } from '~/navigation/touchActions'

export const pages = {
  systemMessageList: page('/system-message-list/:targetId', {
    load: () => import('./views/notices/SystemMessageListPage'),
    read: ({ id }) => ({ targetId: id }),
    feature: '即时消息',
  }),
}

export const openSystemMessageList = (targetId: string) =>
  push(`/system-message-list/${encodeURIComponent(targetId)}`)

export const touchActions: TouchEffects = {
  SystemNotice: () => openSystemMessageList('systemNoticeSender'),
  FriendNotice: () => openSystemMessageList('friendNoticeSender'),
}
