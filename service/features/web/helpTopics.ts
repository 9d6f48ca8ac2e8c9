export interface HelpTopic {
  readonly group: string
  readonly title: string
  /** A question with one of these words belongs to this topic. */
  readonly words: readonly string[]
  readonly text: string
}

/** The answers to frequent questions, by the name of their page. */
export const helpTopics: Readonly<Record<string, HelpTopic>> = {
  'not-arrived': {
    group: '金币与充值',
    title: '充值没有到账怎么办？',
    words: ['到账', '充值', '付款', '支付'],
    text: `
付款成功后，金币通常会在一分钟内到账。请先回到“我的”页面下拉刷新。
# 十分钟后还没有
请把支付凭证上的订单号发给客服，我们会为你补发，或者原路退款。
# 显示支付失败，但是扣了钱
支付平台会在1到3个工作日内自动退回。`,
  },
  coins: {
    group: '金币与充值',
    title: '金币可以用来做什么？',
    words: ['金币', '余额'],
    text: `
金币可以用来聊天、语音和视频通话，也可以给喜欢的人送礼物。
# 会扣多少
价格会在使用前显示。会员聊天5折，视频8折。
# 怎么得到金币
每日任务、签到、邀请好友和灯会活动都会送金币，也可以直接充值。`,
  },
  fraud: {
    group: '金币与充值',
    title: '怎么识别充值骗局？',
    words: ['诈骗', '骗子', '转账', '代充'],
    text: `
官方只在应用内收款，不会私下向你要验证码、密码或者转账。
# 这些都是骗局
说能“低价代充”的人，要你先付款才能见面的人，自称客服却让你去别处聊的人。
# 已经付了钱
请马上报警，保留聊天和转账记录，再到对方主页举报，我们会配合调查。`,
  },
  withdraw: {
    group: '金币与充值',
    title: '怎么提现？',
    words: ['提现', '收益', '现金'],
    text: `
别人为和你聊天、通话或送你礼物花的金币，会按比例变成你的收益。
完成实名认证并绑定支付宝后，满50元就可以提现，1到3个工作日到账。`,
  },
  prices: {
    group: '金币与充值',
    title: '怎样解锁更多价格？',
    words: ['价格', '收费', '解锁'],
    text: `
你可以决定别人给你发消息、和你通话要付多少金币。等级越高，可以选择的价格越多。
# 几级可以选什么
5级起：消息3金币，语音120金币，视频260金币。
10级起：消息5金币。15级起：语音150金币，视频300金币。
20级起：消息8金币。25级起：全部价格。
# 怎么升级
每天聊天、通话和完成任务，都会增加等级。`,
  },
  intimacy: {
    group: '聊天与安全',
    title: '亲密度怎么提升？',
    words: ['亲密度', '亲密等级', '好友空间'],
    text: `
你们互发消息、送礼物、完成好友任务和双方打卡，都会增加亲密度。花费的金币越多，增加得越快。
# 等级有什么用
每升一级都会解锁新的特权。在聊天页面点顶部的亲密度，可以看到全部特权。
# 会清零吗
解除密友关系以后，亲密度会清零。`,
  },
  'real-person': {
    group: '账号与认证',
    title: '真人认证和实名认证有什么不同？',
    words: ['认证', '真人', '实名'],
    text: `
真人认证核对头像和本人是否一致，通过后主页会显示认证标志。
实名认证核对姓名和身份证号码，提现前需要完成。这些信息不会展示给别人。`,
  },
  banned: {
    group: '账号与认证',
    title: '账号被封禁了，怎么申诉？',
    words: ['封', '申诉', '违规'],
    text: `
请告诉客服你的手机号码和注册时间，并说明当时的情况。
我们会在一个工作日内复核，把结果用短信发给你。误封的账号会立刻恢复，会员时间也会补上。`,
  },
  cancel: {
    group: '账号与认证',
    title: '怎么注销账号？',
    words: ['注销', '删除账号'],
    text: `
打开“设置 - 账号与安全”，点“账号注销”，按提示确认。
申请后的7天内重新登录，就可以撤回。期满后账号、聊天记录和剩余金币都会被删除，无法恢复。`,
  },
  harassment: {
    group: '聊天与安全',
    title: '遇到骚扰或诈骗怎么办？',
    words: ['骚扰', '诈骗', '骗', '举报'],
    text: `
请在对方主页点“举报”，选择原因并附上聊天截图。不想再收到对方的消息，可以拉黑对方。
# 已经转账了
请立刻拨打110或96110，并保留转账记录。平台的工作人员不会私下向你收款，也不会索要验证码。`,
  },
  block: {
    group: '聊天与安全',
    title: '怎么不再收到某个人的消息？',
    words: ['拉黑', '屏蔽', '不想'],
    text: `
打开和对方的聊天，点右上角的菜单，选择“拉黑”。之后你们不能互发消息，也不能通话。
想恢复的时候，在同一个地方取消就可以。`,
  },
  notice: {
    group: '聊天与安全',
    title: '为什么收不到新消息提醒？',
    words: ['提醒', '通知', '收不到'],
    text: `
请检查手机的系统设置里，是否允许通知；再看看“设置 - 消息设置”里有没有打开提醒。
省电模式可能会推迟提醒。`,
  },
}

/** The answer to a question in the user's own words; null when no topic fits. */
export const answerTo = (question: string): string | null =>
  Object.values(helpTopics)
    .find(({ words }) => words.some((word) => question.includes(word)))
    ?.text.trim()
    .replaceAll('# ', '') ?? null
