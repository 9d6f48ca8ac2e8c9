import { useEffect, useRef, useState } from 'react'
import { openRealNameAuth } from '~/account/public'
import { useBack, usePage } from '~/navigation/usePage'
import { ApiError } from '~/net/ApiError'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { useGuarded } from '~/ui/useGuarded'
import { keepReport } from './keepReport'
import { pickEvidence } from './pickEvidence'
import { ReportFormNotifier, type ReportFormStart } from './ReportFormNotifier'

/** The code of a refusal: only users who have proved their real name can report. */
const NAME_UNKNOWN = 1130

/** The form of the report page, and what its buttons do. */
export function useReportForm(start: ReportFormStart) {
  const { signal, pop } = usePage()
  const [form] = useState(() => new ReportFormNotifier(start, signal))
  const forget = useRef(() => {})
  useEffect(() => {
    forget.current = keepReport(form, signal)
    void form.load()
  }, [form, signal])

  const [submit, submitting] = useGuarded(async () => {
    try {
      await form.submit()
      forget.current()
      if (signal.aborted) return
      showToast('举报成功')
      pop()
    } catch (error) {
      if (signal.aborted) return
      if (error instanceof ApiError && error.code === NAME_UNKNOWN) await askForName(signal)
      else tellFailure(error, '举报失败: ')
    }
  })
  const [leave] = useGuarded(async () => {
    if (submitting) return
    const sure =
      !form.touched || (await showConfirmDialog('退出此次编辑？', { title: '', confirmText: '退出', signal }))
    if (sure) pop()
  })
  useBack(() => {
    void leave()
    return true
  })
  const [addPictures] = useGuarded(() => form.addPictures())
  const [chooseEvidence] = useGuarded(async () => {
    const chosen = await pickEvidence(start.userId, form.state.evidence, signal)
    if (chosen) form.change({ evidence: chosen })
  })
  return {
    form,
    submit: () => void submit(),
    submitting,
    leave: () => void leave(),
    addPictures: () => void addPictures(),
    chooseEvidence: () => void chooseEvidence(),
  }
}

async function askForName(signal: AbortSignal): Promise<void> {
  const goes = await showConfirmDialog('举报需要实名认证，点击下方去认证立即进行认证', {
    title: '实名认证提醒',
    confirmText: '去认证',
    signal,
  })
  if (goes) void openRealNameAuth()
}
