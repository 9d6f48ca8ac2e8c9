import { beginWork, type Login } from '~/account/session/loginWork'
import * as companions from '~/ai/start'
import * as calls from '~/call/start'
import * as posts from '~/feed/start'
import * as gifts from '~/gift/start'
import * as home from '~/home/start'
import * as messaging from '~/im/start'
import * as invitations from '~/media/share/start'
import * as stories from '~/media/story/start'
import * as pushRoutes from '~/navigation/pushRoutes'
import * as wallet from '~/wallet/start'
import * as service from './start/reportOnline'

/** The work of the features from a login to its end. */
const starts = {
  home,
  // Calls come before messaging, which at once tells who has called in the meantime.
  calls,
  companions,
  messaging,
  service,
  stories,
  invitations,
  pushRoutes,
  wallet,
  gifts,
  posts,
}

/** Begins the work of all features, side by side: none waits for another. */
export function start(login: Login): void {
  for (const [name, { start }] of Object.entries(starts)) void beginWork(name, start, login)
}
