import { showAiCall } from '~/ai/public'
import { isAiRobotUserId } from '~/im/userIds'
import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import { type TouchEffects, withId } from '~/navigation/touchActions'
import { codeOf } from '~/ui/dialogs/codeOf'

export const pages = {
  phoneCall: page('/phone-call', {
    load: () => import('./page/PhoneCallPage'),
    feature: '音视频通话',
    once: true,
  }),
  callRecords: page('/call-records', {
    load: () => import('./records/CallRecordsPage'),
    read: ({ query }) => ({ title: query('title') || '通话' }),
  }),
  /** This page exists on all phones but those with HarmonyOS. */
  beautyPreview: page('/beauty-preview', { load: () => import('./beauty/BeautyPreviewPage') }),
  feeSettings: page('/fee-settings', { load: () => import('./fees/FeeSettingsPage') }),
}

export interface CallRequest {
  readonly userId: number
  readonly source: string
  readonly media: 'Video' | 'Voice' | 'All'
  /** "Report" for a call about a report, which may have other prices. */
  readonly priceType?: 'Report'
  /** The name and the picture of the other side, until the call's description has come. */
  readonly nickname?: string
  readonly headPic?: string
  readonly sex?: 'male' | 'female' | null
}

export const openBeautyPreview = () => push('/beauty-preview')
export const openFeeSettings = () => push('/fee-settings')
/** Opens the page of the present call. */
export const openPhoneCall = () => void push('/phone-call')

/**
 * Shows the prices of a call to somebody, and places the call that the user chooses. True when a call was chosen. Calls
 * to AI companions begin in another way.
 */
export async function startCallWithPriceSheet(request: CallRequest): Promise<boolean> {
  if (isAiRobotUserId(String(request.userId))) {
    await showAiCall(request.userId)
    return false
  }
  const code = await codeOf(import('./placing/chooseCall'))
  return (await code?.chooseCall(request)) ?? false
}

const call = (media: 'Video' | 'Voice') =>
  withId((userId) => startCallWithPriceSheet({ userId, source: 'Chat', media }))

export const touchActions: TouchEffects = {
  VideoCall: call('Video'),
  VideoCallPrice: call('Video'),
  VoiceCall: call('Voice'),
  VoiceCallPrice: call('Voice'),
}
