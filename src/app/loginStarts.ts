import type { LoginStarts } from '~/account/session/loginWork'
import { start as companions } from '~/ai/start'
import { start as calls } from '~/call/start'
import { start as chats } from '~/chat/start'
import { start as posts } from '~/feed/start'
import { start as gifts } from '~/gift/start'
import { start as home } from '~/home/start'
import { start as messaging } from '~/im/start'
import { start as invitations } from '~/media/share/start'
import { start as stories } from '~/media/story/start'
import { start as pushRoutes } from '~/navigation/pushRoutes'
import { start as wallet } from '~/wallet/start'
import { start as service } from './start/reportOnline'

/** The work of the features from a login to its end. */
export const loginStarts: LoginStarts = {
  home,
  // Calls come before messaging, which at once tells who has called in the meantime.
  calls,
  companions,
  chats,
  messaging,
  service,
  stories,
  invitations,
  pushRoutes,
  wallet,
  gifts,
  posts,
}
