import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'

const explain = (title: string, text: string) => () =>
  void showConfirmDialog(text, { title, confirmText: '我知道了', showCancel: false })

export const explainAiBadge = explain(
  'AI 标识',
  '该账号为 AI 虚拟人物，可与您进行智能互动，实际体验以页面展示和功能开通情况为准。',
)
export const explainOfficialBadge = explain(
  '官方标识',
  '带有官方标识的账号为平台官方运营账号，请注意甄别系统通知与活动说明。',
)
