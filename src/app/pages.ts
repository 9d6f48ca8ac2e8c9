import type { ComponentType } from 'react'
import { type LoadPage, lazyPage } from './lazyPage'
import type { PropsOf, RouterKey } from './routes'
import { WelcomeRoute } from './start/WelcomeRoute'
import { unbuilt } from './unbuilt'

/**
 * Where each page lives: one line a page, loaded when it is first opened. A page is the default export of
 * its file and takes the properties that its route names:
 *
 *     visitor: () => import('~/social/VisitorPage'),
 */
const pageRegistry: { readonly [K in RouterKey]: LoadPage<PropsOf<K>> } = {
  // app
  rootTab: () => import('./tabs/MainTabShell'),
  featureUnavailable: () => import('./FeatureUnavailablePage'),
  devTest: () => import('./dev/DeveloperMenu'),

  // account
  // Every run begins here: pieces of their own would only come later.
  welcome: async () => ({ default: WelcomeRoute }),
  login: () => import('~/account/login/LoginLandingPage'),
  phoneLogin: () => import('~/account/login/PhoneLoginPage'),
  fillInformation: () => import('~/account/registration/FillInfoPage'),
  authCenter: unbuilt('认证中心'),
  realNameAuth: unbuilt('实名认证'),
  realPeopleAuth: unbuilt('真人认证'),
  publishVideo: unbuilt('视频发布'),

  // settings
  settings: () => import('~/settings/SettingsPage'),
  accountSecurity: unbuilt('账号安全'),
  messageSettings: unbuilt('消息设置'),
  messageGuide: unbuilt('消息设置指引'),
  privacySettings: unbuilt('隐私设置'),
  feeSettings: unbuilt('收费设置'),
  youthMode: unbuilt('青少年模式'),
  aboutUs: unbuilt('关于我们'),
  bindPhone: unbuilt('绑定手机'),
  cancellationReason: unbuilt('注销账号'),
  reportRecord: unbuilt('举报中心'),
  reportDetail: unbuilt('举报详情'),
  reportSubmit: () => import('~/settings/report/ReportSubmitPage'),

  // profile
  personalHome: () => import('~/profile/home/UserHomePage'),
  editProfile: unbuilt('编辑资料'),
  updateNickname: unbuilt('修改昵称'),
  updateSign: unbuilt('个性签名'),
  updateInterestTag: unbuilt('兴趣标签'),
  updateWechat: unbuilt('微信绑定'),
  tagManager: unbuilt('标签管理'),
  voiceSign: unbuilt('语音录制'),
  levelCenter: unbuilt('等级中心'),

  // chat
  chat: () => import('~/chat/page/ChatPage'),
  chatSetting: unbuilt('聊天设置'),
  systemMessageList: () => import('~/im/views/notices/SystemMessageListPage'),

  // call
  phoneCall: unbuilt('音视频通话'),
  callRecords: () => import('~/call/records/CallRecordsPage'),

  // home
  videoMatch: unbuilt('视频匹配'),

  // social
  visitor: unbuilt('访客'),
  contacts: () => import('~/social/friends/CloseFriendsPage'),
  matchmaker: unbuilt('红娘'),
  fateCalculate: unbuilt('姻缘测算'),
  fateFilter: unbuilt('姻缘筛选'),
  fateHistory: unbuilt('测算记录'),
  fateResult: unbuilt('测算结果'),
  fateShare: unbuilt('姻缘分享'),

  // feed
  publishTrend: unbuilt('动态发布'),
  dynamicDetail: unbuilt('动态详情'),
  circleDynamic: unbuilt('圈子动态'),
  myDynamic: unbuilt('我的动态'),
  dynamicSquare: unbuilt('动态广场'),
  videoDating: unbuilt('视频交友'),

  // ai
  aiHall: unbuilt('AI 广场'),
  aiCreate: unbuilt('创建 AI 伴侣'),
  aiMy: unbuilt('我的 AI 伴侣'),
  aiAudioCall: unbuilt('AI 语音通话'),

  // wallet
  vipCenter: unbuilt('VIP/支付'),
  recharge: unbuilt('充值支付'),
  taskCenter: unbuilt('任务中心'),
  applyInvoice: unbuilt('申请发票'),

  // media
  imagePreview: () => import('./ImagePreviewRoute'),
  videoPreview: unbuilt('视频预览'),
  webview: unbuilt('内嵌 H5'),
  listenPager: unbuilt('听故事'),
  storyPlayer: unbuilt('音频播放'),
  storyHistory: unbuilt('收听历史'),
}

const pages = new Map<RouterKey, ComponentType<any>>()

export function pageOf(key: RouterKey): ComponentType<any> {
  let page = pages.get(key)
  if (!page) {
    page = lazyPage(pageRegistry[key] as LoadPage<any>)
    pages.set(key, page)
  }
  return page
}
