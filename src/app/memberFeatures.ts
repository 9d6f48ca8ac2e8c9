import * as ai from '~/ai/public'
import * as call from '~/call/public'
import * as chat from '~/chat/public'
import * as feed from '~/feed/public'
import * as home from '~/home/public'
import * as im from '~/im/public'
import * as profile from '~/profile/public'
import * as settings from '~/settings/public'
import * as social from '~/social/public'
import * as wallet from '~/wallet/public'
import type { Feature } from './registerFeature'

/** The features that only logged-in users can open. */
export const memberFeatures: readonly Feature[] = [
  im,
  wallet,
  social,
  call,
  home,
  feed,
  chat,
  ai,
  profile,
  settings,
]
