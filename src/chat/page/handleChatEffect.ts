import { openAuthCenter } from '~/account/public'
import type { ApiError } from '~/net/ApiError'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showToast } from '~/ui/feedback/toast'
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
      if (effect.error.code === NEEDS_VERIFICATION) void remindOfVerification(effect.error, page.signal)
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
      showToast('余额不足')
      void showRechargeFastBottomSheet(effect.scene)
      break
    case 'needAiChatPay':
      page.openAiChatPay()
      break
    case 'showRedAttention':
      void showRedPacketRules(page.signal)
      break
  }
}

/**
 * Asks for the verification without which a message was refused. The refusal's text is the reason, then "_" and what
 * the verification brings.
 */
async function remindOfVerification({ message }: ApiError, signal: AbortSignal): Promise<void> {
  const [reason, hint] = message.split('_')
  const agreed = await showConfirmDialog(
    reason || '完成真人认证与实名认证后，可以继续发消息，并获得以下特权：',
    { title: '认证提醒', hint, confirmText: '立即认证', signal },
  )
  if (agreed) void openAuthCenter()
}
