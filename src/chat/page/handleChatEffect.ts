import { popupQueue } from '~/navigation/PopupQueue'
import { showRechargeFastBottomSheet } from '~/wallet/public'
import type { ChatEffect } from '../state/ChatDetailState'
import type { ChatPageActions } from './ChatPageActions'
import { LEVEL_UP_MS } from './LevelUp'
import { showRedPacketRules } from './showRedPacketRules'

const NEEDS_VERIFICATION = 1020

/** Shows something that the chat asks for once: a dialog or sheet after a refusal, or a guide. */
export function handleChatEffect(effect: ChatEffect, page: ChatPageActions): void {
  switch (effect.kind) {
    case 'sendError':
      if (effect.error.code === NEEDS_VERIFICATION) void page.remindOfVerification(effect.error)
      break
    case 'goldExpendBubble':
      page.bubble.show(effect.content, effect.seconds * 1000)
      break
    case 'giftAnimation':
      page.animations.addAnimation(effect.animation, effect)
      break
    case 'levelUpFullScreen':
      page.levelUp.show(effect.text, LEVEL_UP_MS)
      break
    case 'rechargeScene':
      void showRechargeFastBottomSheet(effect.scene, '余额不足')
      break
    case 'needAiChatPay':
      page.openAiChatPay()
      break
    case 'showRedAttention':
      // Close friends may see their calendar now.
      popupQueue().enqueue({ order: 5, show: () => showRedPacketRules(page.signal) })
      break
  }
}
