interface FeatureGate {
  readonly path: string
  readonly name: string
  /** Guards what lies below the path instead of the path itself. */
  readonly prefix?: true
  /** Answers false while the feature is switched off. */
  available(): boolean
}

const always = () => true

/** Features that can be switched off. Pages that nobody has built yet are marked in the app's table of pages. */
export const featureGateTable: FeatureGate[] = [
  { path: '/account-security', name: '账号安全', available: always },
  { path: '/vip-center', name: 'VIP/支付', available: always },
  { path: '/recharge', name: '充值支付', available: always },
  { path: '/video-match', name: '视频匹配', available: always },
  { path: '/video-dating', name: '视频交友', available: always },
  { path: '/ai-audio-call', name: 'AI 语音通话', available: always },
  { path: '/phone-call', name: '音视频通话', available: always },
  { path: '/webview', name: '内嵌 H5', available: always },
  { path: '/auth-center', name: '实名认证', available: always },
  { path: '/real-name-auth', name: '实名认证', available: always },
  { path: '/real-people-auth', name: '实名认证', available: always },
  { path: '/update-wechat', name: '微信绑定', available: always },
  { path: '/voice-sign', name: '语音录制', available: always },
  { path: '/publish-video', name: '视频发布', available: always },
  { path: '/publish-trend', name: '动态发布', available: always },
  { path: '/story-player', name: '音频播放', available: always },
  { path: '/listen-pager', name: '听故事', available: always },
  { path: '/chat', name: '即时消息', prefix: true, available: always },
  { path: '/chat-setting', name: '即时消息', prefix: true, available: always },
  { path: '/system-message-list', name: '即时消息', prefix: true, available: always },
]

export function findFeatureGate(path: string): FeatureGate | null {
  return (
    featureGateTable.find((gate) => (gate.prefix ? path.startsWith(`${gate.path}/`) : path === gate.path)) ??
    null
  )
}

export const isFeatureGated = (path: string): boolean => findFeatureGate(path)?.available() === false
export const featureNameOf = (path: string): string => findFeatureGate(path)?.name ?? '该功能'
