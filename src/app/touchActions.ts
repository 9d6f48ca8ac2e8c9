import type { TouchEffect, TouchEffects } from '~/navigation/touchActions'
import { withText } from '~/navigation/touchActions'
import { platform } from '~/platform/current'
import { codeOf } from '~/ui/dialogs/codeOf'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showToast } from '~/ui/feedback/toast'

const nothing: TouchEffect = () => {}

/** Actions for features that this app does not have. */
const withoutEffect = [
  ...['LiveRoom', 'OpenLiveRoom', 'FamilyTab', 'FamilyHome', 'EnterFamily', 'JoinFamily', 'FamilyList'],
  ...['FamilyAction', 'OpenFamilyCard', 'OpenFamilyOperation', 'WelcomeNewMember', 'WelcomeVisitor'],
  ...['InviteRealHead', 'ValuePackage', 'QuickVoice', 'FriendAuth', 'Game', 'GameCenter', 'Follow', 'Friend'],
  ...['IntimateFriend', 'IntimateLevelUp', 'LoveSpace', 'ShareActivity', 'None', 'PlumFlower', 'AccostWords'],
  ...['FateCome', 'RoyalPage', 'BlindRulePage', 'OpenRedPacket', 'DressUpCenter', 'RecoverDetail'],
  'OpenAddFastReply',
]

/** The actions of the service that belong to no feature. */
export const touchActions: TouchEffects = {
  ...Object.fromEntries(withoutEffect.map((name) => [name, nothing])),
  downloadApk: withText(async (url) => {
    const code = await codeOf(import('~/net/services/downloadApk'))
    await code?.downloadApk(url)
  }),
  WeChat: withText(async (text) => {
    await platform.clipboard.write(text)
    showToast('复制成功')
  }),
  MessagePopup: withText((text) =>
    showConfirmDialog(text, { showTitle: false, showCancel: false, confirmText: '我知道了' }),
  ),
}
