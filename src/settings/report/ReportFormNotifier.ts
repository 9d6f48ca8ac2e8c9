import { moments } from '~/core/moments'
import { Notifier } from '~/core/Notifier'
import type { ChatMessage } from '~/im/models/ChatMessage'
import { existingFiles } from '~/media/existingFiles'
import { forgetFile } from '~/media/forgetFile'
import { copyForOthers } from '~/media/pictures/copyForOthers'
import { isPicture } from '~/media/pictures/isPicture'
import { pickImages } from '~/media/pictures/pickImages'
import { sourceOf } from '~/media/pictures/sourceOf'
import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import { platform } from '~/platform/current'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { toEvidenceItem } from './evidence'
import { loadReportTypes, type ReportTypeItem, submitReport } from './reportApi'

export const MAX_PICTURES = 3
const MAX_BYTES = 3 * 1024 * 1024
const UNREADABLE = '图片读取失败，请重新选择'

interface ReportForm {
  /** What a person can be reported for; null while the types load. */
  readonly types: readonly ReportTypeItem[] | null
  /** Whether the types could not be loaded. */
  readonly hasFailed: boolean
  /** The value of the chosen type. */
  readonly type: string
  readonly detail: string
  /** Local paths of the chosen pictures. */
  readonly pictures: readonly string[]
  readonly evidence: readonly ChatMessage[]
}

/** The values with which the page was opened. */
export interface ReportFormStart {
  readonly userId: number
  /** The type to choose at first, by its value or name. */
  readonly type: string
  readonly detail: string
}

/** The form in which the user reports a person. */
export class ReportFormNotifier extends Notifier<ReportForm> {
  constructor(
    readonly start: ReportFormStart,
    private readonly page: AbortSignal,
  ) {
    super({ types: null, hasFailed: false, type: '', detail: start.detail, pictures: [], evidence: [] })
  }

  get touched(): boolean {
    const { type, detail, pictures, evidence } = this.state
    return type !== '' || detail !== '' || pictures.length > 0 || evidence.length > 0
  }

  async load(): Promise<void> {
    try {
      const types = await loadReportTypes(this.page)
      const wanted = this.start.type
      const first = types.find(({ value }) => value === wanted) ?? types.find(({ name }) => name === wanted)
      this.patch({ types, hasFailed: false, type: this.state.type || (first?.value ?? '') })
    } catch (error) {
      if (this.page.aborted) return
      tellFailure(error)
      this.patch({ types: [], hasFailed: true })
      moments.networkBack.add(() => this.load(), { once: true, signal: this.page })
    }
  }

  change(fields: Partial<Pick<ReportForm, 'type' | 'detail' | 'evidence'>>): void {
    this.patch(fields)
  }

  async addPictures(): Promise<void> {
    // One more than fits can be picked, so that a user who picks too many is told of the limit.
    const free = MAX_PICTURES - this.state.pictures.length
    for (const path of await pickImages(free + 1, this.page)) {
      const { pictures } = this.state
      const [source, ...known] = await Promise.all([path, ...pictures].map(sourceOf))
      if (known.includes(source ?? '')) continue
      if (pictures.length === MAX_PICTURES) return showToast('最多上传3张图片')
      const fault = await faultOf(path)
      if (this.page.aborted) return
      if (fault) showToast(fault)
      else this.patch({ pictures: [...pictures, path] })
    }
  }

  /** Takes pictures that an earlier page has left, as far as they are still there. */
  async takeBack(paths: readonly string[]): Promise<void> {
    const left = await existingFiles(paths)
    if (!this.page.aborted) this.patch({ pictures: [...left, ...this.state.pictures].slice(0, MAX_PICTURES) })
  }

  removePicture(path: string): void {
    this.patch({ pictures: this.state.pictures.filter((one) => one !== path) })
  }

  /** Sends the report. Rejects when the service hasn't taken it. */
  async submit(): Promise<void> {
    const { type, detail, pictures, evidence } = this.state
    const keys = pictures.length > 0 ? await uploadCopies(pictures, this.page) : []
    const report = {
      userId: this.start.userId,
      reportType: type,
      detail,
      ...(keys.length > 0 && { pics: keys.join(',') }),
      ...(evidence.length > 0 && { chatContents: evidence.map(toEvidenceItem) }),
    }
    await submitReport(report, this.page)
  }
}

async function faultOf(path: string): Promise<string | null> {
  const file = await platform.files.read(path).catch(() => null)
  if (file && file.size > MAX_BYTES) return '图片不能超过3MB'
  return file && (await isPicture(file)) ? null : UNREADABLE
}

async function uploadCopies(pictures: readonly string[], signal: AbortSignal): Promise<string[]> {
  const copies: string[] = []
  try {
    for (const path of pictures) {
      const copy = await copyForOthers(path)
      if (!copy) throw new Error(UNREADABLE)
      copies.push(copy)
    }
    return await new ObjectStorageUploader(signal).uploadFiles(copies, 'user/report')
  } finally {
    copies.forEach(forgetFile)
  }
}
