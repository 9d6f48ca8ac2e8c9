import { ReportTypeItem } from '~/settings/report/reportApi'
import { bodyText, type Call, CODE, refuse } from '../../call'
import { feature } from '../../feature'
import { friendOf } from '../../people/friendOf'
import { textPage } from '../../textPage'

const types = {
  Fraud: '诈骗钱财',
  Porn: '低俗色情',
  Harassment: '骚扰辱骂',
  FakeProfile: '资料虚假',
  Advertising: '广告营销',
  Minor: '未成年人',
  Other: '其他',
}

/** Reports of people and of AI companions. */
export const reports = feature({
  endpoints: {
    'social/friend/relation/reportTypeList': () =>
      Object.entries(types).map(([value, name]) => ReportTypeItem.write({ name, value })),
    'social/friend/relation/report': take,
    'social/ai/report/create': take,
  },
  files: {
    'web/protocol/report-proof.html': textPage(
      '举证示例',
      `
清楚的证据能让我们更快处理你的举报。
# 聊天记录
在举报页选择“聊天证据”，勾选与举报有关的消息。请保留前后几条，让人看得懂来龙去脉。
# 截图
截图要完整，能看到对方的昵称和时间。请不要裁剪、涂改或拼接。
# 诈骗与索要钱款
请附上转账记录，并写明时间、金额和对方的说法。
# 冒用照片
请附上照片的出处，或能证明照片属于你的材料。`,
    ),
  },
})

function take(call: Call): null {
  const { world, body } = call
  friendOf(call, body.userId)
  if (!Object.hasOwn(types, bodyText(call, 'reportType'))) throw refuse(CODE.badRequest, '请选择举报类型')
  if (!bodyText(call, 'detail')) throw refuse(CODE.badRequest, '举报内容不能为空')
  for (const key of body.pics ? bodyText(call, 'pics').split(',') : []) {
    if (!world.objects.get(key)) throw refuse(CODE.badRequest, '图片不存在，请重新上传')
  }
  return null
}
