import { isJsonMap, parseDecimal, parseString } from '~/core/json'
import { pageStack, push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import { type TouchEffects, withId } from '~/navigation/touchActions'

const textIn = (extra: unknown, name: string): string | null =>
  isJsonMap(extra) && typeof extra[name] === 'string' ? extra[name] : null

export const pages = {
  settings: page('/settings', { load: () => import('./SettingsPage') }),
  messageSettings: page('/message-settings', { load: () => import('./MessageSettingsPage') }),
  messageGuide: page('/message-guide', {
    load: () => import('./MessageGuidePage'),
    read: ({ extra }) => ({
      title: parseString(isJsonMap(extra) ? extra.title : null, '消息设置'),
      imageUrl: parseString(isJsonMap(extra) ? extra.imageUrl : null),
    }),
  }),
  privacySettings: page('/privacy-settings', { load: () => import('./PrivacySettingsPage') }),
  youthMode: page('/youth-mode', { load: () => import('./teenager/TeenagerModePage') }),
  aboutUs: page('/about-us', { load: () => import('./AboutPage') }),
  reportRecord: page('/report-record', { load: () => import('./report/ReportCentrePage') }),
  reportDetail: page('/report-detail/:reportId', {
    load: () => import('./report/ReportDetailPage'),
    read: ({ id }) => ({ reportId: id }),
  }),
  reportSubmit: page('/report-submit/:userId', {
    load: () => import('./report/ReportSubmitPage'),
    read: ({ id, extra }) => ({
      userId: parseDecimal(id) ?? 0,
      initialReportType: textIn(extra, 'initialReportType'),
      initialDetail: textIn(extra, 'initialDetail'),
    }),
  }),
}

export const openMessageSettings = () => push('/message-settings')
export const openYouthModeSwitch = () => push('/youth-mode?isEnabled=0')
export const openReportRecord = () => push('/report-record')
export const openReportDetail = (id: string) =>
  id.trim() ? push(`/report-detail/${encodeURIComponent(id.trim())}`) : openReportRecord()

interface ReportStart {
  initialReportType?: string | null
  initialDetail?: string | null
}
/** Opens the form for a report about somebody. Whoever has begun one, and asks for it again in their chat, goes on with it. */
export function openReportSubmit(userId: number, given: ReportStart = {}) {
  const path = `/report-submit/${userId}`
  const extra = Object.fromEntries(Object.entries(given).filter(([, text]) => text))
  return Object.keys(extra).length > 0 ? push(path, extra) : pageStack.returnTo(path) || push(path)
}

export const touchActions: TouchEffects = {
  MessageSetting: openMessageSettings,
  Teenager: openYouthModeSwitch,
  LiveTeenager: openYouthModeSwitch,
  Report: withId((userId) => openReportSubmit(userId)),
  ReportCenter: openReportRecord,
  ReportDetail: openReportDetail,
}
