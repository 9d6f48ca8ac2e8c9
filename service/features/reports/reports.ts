import { parseInt } from '~/core/json'
import { AdItem } from '~/im/models/ChatHomeInfo'
import { ReportHome, ReportRecord, ReportTypeItem } from '~/settings/report/reportApi'
import { bodyText, type Call, CODE, ownKey, refuse } from '../../call'
import { feature } from '../../feature'
import { svg } from '../../files'
import { friendOf } from '../../people/friendOf'
import { blocks } from '../../people/pairs'
import { textPage } from '../../textPage'
import { deletions } from '../account/deletions'
import { companionStore } from '../companions/CompanionStore'
import { drawTile } from '../profile/minePicture'
import { refuseLong } from '../safety/safety'
import { filedReports, type Report } from './filedReports'

const types = {
  Fraud: '诈骗钱财',
  Porn: '低俗色情',
  Harassment: '骚扰辱骂',
  FakeProfile: '资料虚假',
  Advertising: '广告营销',
  Minor: '未成年人',
  Other: '其他',
}

/** Reports about people and AI companions. */
export const reports = feature({
  endpoints: {
    'social/friend/relation/reportTypeList': () =>
      Object.entries(types).map(([value, name]) => ReportTypeItem.write({ name, value })),
    'social/friend/relation/report': take,

    'social/friend/relation/report/home': ({ me, world, origin }) =>
      ReportHome.write(
        ReportHome.make({
          adList: [
            AdItem.make({
              adTitle: '防诈骗指南',
              resUrl: `${origin}cdn/report/safety.svg`,
              touchType: 'Url',
              touchValue: `${origin}web/protocol/anti-fraud.html`,
            }),
          ],
          hasRecover: filedReports(world)
            .by(me.id)
            .some(({ recoverId }) => recoverId > 0),
          reportUserTag: readableBy({ me, world }).length > 0,
        }),
      ),
    'social/friend/relation/report/creator': (call) =>
      page(call, filedReports(call.world).by(call.me.id), 'targetId'),
    'social/friend/relation/report/user': (call) => page(call, readableBy(call), 'authorId'),
    'social/friend/relation/report/recover/list': (call) =>
      page(
        call,
        filedReports(call.world)
          .by(call.me.id)
          .filter(({ recoverId }) => recoverId > 0),
        'targetId',
      ),
    'social/friend/relation/report/detail': (call) => shown(call, ownReport(call), 'targetId'),
    'social/friend/relation/report/revoke': (call) => {
      const report = ownReport(call)
      if (report.status === 'Done') throw refuse(CODE.badRequest, '举报已处理，无法撤销')
      filedReports(call.world).revoke(report)
      return null
    },
    'social/ai/report/create': take,
  },
  files: {
    'cdn/report/safety.svg': () =>
      svg(
        drawTile({
          size: [362, 90],
          title: '转账前，先想一想',
          subTitle: '看看骗子常用的几句话',
          glyph: 'shield-alert',
          colors: ['#3D7DFF', '#7B6BFF'],
        }),
      ),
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

/** The reports that the user reads about themselves. Somebody whom they have blocked could still write to them in one. */
const readableBy = ({ me, world }: Pick<Call, 'me' | 'world'>): Report[] =>
  filedReports(world)
    .against(me.id)
    .filter(({ authorId }) => !blocks(world).has(me.id, authorId))

function take(call: Call): null {
  const { world, body } = call
  // Nobody escapes a report by deleting their account, or the companion that it is about.
  const isGone = [deletions(world), companionStore(world)].some((one) =>
    one.wasDeleted(parseInt(body.userId)),
  )
  if (!isGone) friendOf(call, body.userId)
  if (!Object.hasOwn(types, bodyText(call, 'reportType'))) throw refuse(CODE.badRequest, '请选择举报类型')
  if (!bodyText(call, 'detail')) throw refuse(CODE.badRequest, '举报内容不能为空')
  refuseLong(bodyText(call, 'detail'), 200)
  for (const key of body.pics ? bodyText(call, 'pics').split(',') : []) ownKey(call, key)
  filedReports(world).file({
    authorId: call.me.id,
    targetId: parseInt(body.userId),
    type: types[bodyText(call, 'reportType') as keyof typeof types],
    detail: bodyText(call, 'detail'),
    pics: bodyText(call, 'pics').split(',').filter(Boolean),
  })
  return null
}

const PAGE = 20

function page(call: Call, reports: readonly Report[], other: 'authorId' | 'targetId') {
  const offset = parseInt(call.body.offset)
  return { list: reports.slice(offset, offset + PAGE).map((report) => shown(call, report, other)) }
}

function ownReport(call: Call): Report {
  const report = filedReports(call.world)
    .by(call.me.id)
    .find(({ id }) => String(id) === bodyText(call, 'reportId'))
  if (!report) throw refuse(CODE.badRequest, '举报不存在')
  return report
}

const words = {
  Wait: ['等待处理', '我们会在24小时内处理，请保持联系方式畅通'],
  Processing: ['处理中', '工作人员正在核实你提交的证据'],
  Enable: ['举报成立', '对方的账号已受到处罚，感谢你的反馈'],
  Disable: ['举报不成立', '现有的证据不足，你可以补充后再次提交'],
  Revoked: ['已撤销', ''],
} as const

/**
 * A report as its author or the reported person reads it, with the name of the other. The reported person learns who
 * the author is only while the report is open.
 */
function shown({ world }: Call, report: Report, other: 'authorId' | 'targetId') {
  const { status, effect } = report
  const isOpen = status === 'Wait' || status === 'Processing'
  const isNamed = other === 'targetId' || isOpen
  const person = isNamed ? world.person(report[other]) : null
  const [statusName, statusContent] = words[status === 'Done' ? effect : status]
  return ReportRecord.write(
    ReportRecord.make({
      reportId: String(report.id),
      statusName,
      statusContent,
      status,
      effect: status === 'Done' ? effect : '',
      recoverId: status === 'Done' && effect === 'Enable' ? report.recoverId : 0,
      createTime: report.time,
      targetUserId: isNamed ? report[other] : 0,
      targetNickName: person?.nickname ?? (isNamed ? '已注销' : '匿名用户'),
      targetHeadPic: person?.headPic ?? '',
      reportType: report.type,
      detail: report.detail,
      pics: report.pics,
      operate: isOpen,
      isShowTag: true,
    }),
  )
}
