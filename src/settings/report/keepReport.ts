import { isJsonMap, parseString } from '~/core/json'
import { keepForm, whenLeft } from '~/core/keepForm'
import { unawaited } from '~/core/signals'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { platform } from '~/platform/current'
import type { ImMessage } from '~/platform/im'
import { log } from '~/platform/log'
import type { ReportFormNotifier } from './ReportFormNotifier'

const unkept = (error: unknown) => log.error('举报图片保存失败: ', error)

/**
 * Keeps a report that is being written, with its pictures and evidence, for a page that is opened for the same report.
 * Gives a function that forgets it.
 */
export function keepReport(form: ReportFormNotifier, page: AbortSignal): () => void {
  form.subscribe(({ pictures }, before) => {
    for (const path of pictures)
      if (!before.pictures.includes(path)) unawaited(platform.files.keep(path), unkept)
    for (const path of before.pictures) if (!pictures.includes(path)) release(path)
  })
  whenLeft(page, () => form.state.pictures.forEach(release))
  return keepForm(
    form,
    {
      // From one report the user can get to another, which is kept beside it.
      key: `new_report_${JSON.stringify(form.start)}`,
      write: ({ type, detail, pictures, evidence }) => ({
        type,
        detail,
        pictures,
        evidence: evidence.map(({ sdkMessage }) => sdkMessage),
      }),
      read(kept) {
        const messages = Array.isArray(kept.evidence) ? kept.evidence.filter(isJsonMap) : []
        const evidence = messages.map((message) => parseImMessage(message as unknown as ImMessage))
        form.change({ type: parseString(kept.type), detail: parseString(kept.detail), evidence })
        if (Array.isArray(kept.pictures)) void form.takeBack(kept.pictures.map((path) => parseString(path)))
      },
    },
    page,
  )
}

const release = (path: string) => unawaited(platform.files.release(path), unkept)
