import { ReportTypeItem } from '~/settings/report/reportApi'
import { bodyText, type Call, CODE, feature, refuse } from '../feature'
import { friendOf } from '../people/friendOf'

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
  'social/friend/relation/reportTypeList': () =>
    Object.entries(types).map(([value, name]) => ReportTypeItem.write({ name, value })),
  'social/friend/relation/report': take,
  'social/ai/report/create': take,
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
