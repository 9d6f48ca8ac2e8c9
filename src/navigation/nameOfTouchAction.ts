const names: Readonly<Record<string, string>> = {
  AIRobotList: 'AI伙伴',
  AudioPage: '听故事',
  AuthCenter: '认证中心',
  Level: '等级中心',
  Marriage: '姻缘测算',
  MyPost: '我的动态',
  OpenVip: '会员中心',
  Post: '动态',
  PostPager: '动态广场',
  PubPost: '发布动态',
  RealHead: '真人认证',
  RealName: '实名认证',
  Recharge: '充值',
  SignPopup: '签到',
  TaskCenter: '任务中心',
  VideoDating: '视频交友',
  VideoMatch: '视频匹配',
  VipCenter: '会员中心',
}

/** The spoken name of a picture that starts this action, for users who cannot see the picture. */
export const nameOfTouchAction = (touchType: string): string =>
  Object.hasOwn(names, touchType) ? (names[touchType] ?? '') : '活动'
