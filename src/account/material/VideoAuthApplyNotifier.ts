import { guarded } from '~/core/guarded'
import { Notifier } from '~/core/Notifier'
import { cropImageFile } from '~/media/crop/cropImageFile'
import { compressImageToJpeg } from '~/media/pictures/compressImageToJpeg'
import { pickOneImage, pickVideoFromAlbum } from '~/media/pictures/pickImages'
import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import { makeVideoCover } from '~/media/video/makeVideoCover'
import { withoutNotes } from '~/media/video/withoutNotes'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { type FilmSize, measureFilm } from '~/platform/pictures'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { materialApi, VideoAuthRecord } from './materialApi'

export interface VideoAuthApplyState {
  readonly record: VideoAuthRecord
  readonly loading: boolean
  readonly submitting: boolean
  /** The local paths of newly chosen files; null where nothing new was chosen. */
  readonly newPhotoPath: string | null
  readonly newVideoPath: string | null
  readonly newCoverPath: string | null
}

const nothingNew = { newPhotoPath: null, newVideoPath: null, newCoverPath: null }
const LARGEST_BYTES = 30 * 1024 * 1024
const PHOTO = { size: 1080, quality: 90 }

export const hasRecord = ({ picStatus, videoStatus }: VideoAuthRecord): boolean =>
  picStatus !== '' || videoStatus !== ''

/** Whether the form can be sent: the first time photo and film are needed, later one of the two is enough. */
export function canSubmit({ record, newPhotoPath, newVideoPath }: VideoAuthApplyState): boolean {
  return hasRecord(record) ? Boolean(newPhotoPath || newVideoPath) : Boolean(newPhotoPath && newVideoPath)
}

/** Why a film can't be shown on the home page; null when it can. */
export function refusalOf({ duration, width, height }: FilmSize, bytes: number): string | null {
  if (bytes > LARGEST_BYTES || duration < 5000 || duration > 15_000)
    return '请上传5s≤时长≤15s且大小不超过30MB的视频'
  const ratio = Math.max(1, width) / Math.max(1, height)
  return ratio < 0.9 || ratio > 1.1 ? '请上传宽高比1:1的正方形视频' : null
}

/** The form for the photo and the short film that the user's home page shows. */
export class VideoAuthApplyNotifier extends Notifier<VideoAuthApplyState> {
  constructor(private readonly page: AbortSignal) {
    super({ record: VideoAuthRecord.missing, loading: true, submitting: false, ...nothingNew })
  }

  async loadVideoAuthRecord({ showLoading = true } = {}): Promise<void> {
    if (showLoading) this.patch({ loading: true })
    try {
      const record = await materialApi.videoAuthInfo(this.page)
      if (!this.page.aborted) this.patch({ record })
    } catch (error) {
      tellFailure(error, '加载失败，请稍后重试', this.page)
    }
    if (!this.page.aborted) this.patch({ loading: false })
  }

  readonly pickPhoto = guarded(async () => {
    if (this.state.record.picStatus === 'Wait') return
    const path = await pickOneImage(this.page)
    if (!path || this.page.aborted) return
    // A photo that the user hasn't cropped is written anew, too: the camera has put the place into the file.
    const cut = await cropImageFile({ path, ...PHOTO }, this.page)
    const photo =
      cut ?? (await compressImageToJpeg(path, { shorterSide: PHOTO.size, name: 'photo.jpg' }))?.path
    if (photo && !this.page.aborted) this.patch({ newPhotoPath: photo })
  })

  readonly chooseVideo = guarded(
    async () => {
      if (this.state.record.videoStatus === 'Wait') return
      const picked = await pickVideoFromAlbum(this.page)
      if (!picked) return
      const film = await platform.files.read(picked)
      const size = film && (await measureFilm(film).catch(() => null))
      if (this.page.aborted) return
      if (!size) return showToast('读取视频失败，请重新选择')
      const refusal = refusalOf(size, film.size)
      if (refusal) return showToast(refusal)
      const newCoverPath = await makeVideoCover(picked)
      if (this.page.aborted) return
      if (!newCoverPath) return showToast('生成视频封面失败，请重新选择')
      const name = picked.slice(picked.lastIndexOf('/') + 1)
      const newVideoPath = platform.files.create(name, await withoutNotes(film)).path
      this.patch({ newVideoPath, newCoverPath })
    },
    (error) => {
      log.error('选择视频失败: ', error)
      if (!this.page.aborted) showToast('选择视频失败，请稍后重试')
    },
  )

  async submit(): Promise<void> {
    if (this.state.submitting || !canSubmit(this.state)) return
    this.patch({ submitting: true })
    const { newPhotoPath, newVideoPath } = this.state
    try {
      await materialApi.apply({ applyType: 'VideoChat', ...(await this.#upload()) })
      await this.loadVideoAuthRecord({ showLoading: false })
      if (this.page.aborted) return
      // Files that were chosen during the upload wait for the next time.
      if (this.state.newPhotoPath === newPhotoPath) this.patch({ newPhotoPath: null })
      if (this.state.newVideoPath === newVideoPath) this.patch({ newVideoPath: null, newCoverPath: null })
      showToast('提交成功')
    } catch (error) {
      // Also to a user who has left the page by now: a film takes its time, and they take it for handed in.
      tellFailure(error)
    } finally {
      if (!this.page.aborted) this.patch({ submitting: false })
    }
  }

  /** Uploads the new files. Gives the storage keys of all files; unchanged ones keep their keys. */
  async #upload() {
    const { record, newPhotoPath, newVideoPath, newCoverPath } = this.state
    const uploader = new ObjectStorageUploader()
    const store = (path: string, failed: string) => uploader.uploadFile(path, 'user/video', failed)
    const pic = newPhotoPath ? await store(newPhotoPath, '照片上传失败') : record.pic
    if (!newVideoPath) return { pic, videoCover: record.videoCover, videoUrl: record.videoUrl }
    if (!newCoverPath) throw new Error('视频封面生成失败')
    const videoCover = await store(newCoverPath, '视频上传失败')
    return { pic, videoCover, videoUrl: await store(newVideoPath, '视频上传失败') }
  }
}
