import { forgetFile } from '~/media/forgetFile'
import { copyForOthers } from '~/media/pictures/copyForOthers'
import { pickImages, pickVideoFromAlbum } from '~/media/pictures/pickImages'
import { sourceOf } from '~/media/pictures/sourceOf'
import { makeVideoCover } from '~/media/video/makeVideoCover'
import { withoutNotes } from '~/media/video/withoutNotes'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import { chooseMediaType } from './chooseMediaType'
import { imageItem, MAX_PICTURES, type PublishImageItem } from './PublishForm'
import type { PublishFormNotifier } from './PublishFormNotifier'

/** Adds pictures to the post, or a film if the post has neither yet. */
export async function addMedia(form: PublishFormNotifier, page: AbortSignal): Promise<void> {
  const { images, film } = form.state
  const kind = images.length > 0 ? 'image' : film ? null : await chooseMediaType(page)
  if (page.aborted || !kind) return
  try {
    if (kind === 'image') await addImages(form, page)
    else await pickVideo(form, page)
  } catch (error) {
    log.error('选择图片或视频失败: ', error)
    if (!page.aborted) showToast(kind === 'image' ? '选择图片失败' : '选择视频失败')
  } finally {
    if (form.state.preparing) form.change({ preparing: false })
  }
}

async function addImages(form: PublishFormNotifier, page: AbortSignal): Promise<void> {
  if (form.state.images.length >= MAX_PICTURES) return showToast('最多只能选择4张图片')
  const picked: PublishImageItem[] = []
  // More than fit can be picked: some may be in the post already, and a user who picks too many is told of the limit.
  for (const path of await pickImages(MAX_PICTURES + 1, page))
    picked.push(imageItem(path, await sourceOf(path)))
  if (picked.length === 0) return
  const { added, note } = chooseNew(form.state.images, picked)
  if (note) showToast(note)
  form.change({ preparing: true })
  // Pictures are copied one after the other: a slow phone has no room for several large ones.
  for (const image of added) {
    const path = await copyForOthers(image.path)
    forgetFile(image.path)
    if (page.aborted) return
    if (path) form.change({ images: [...form.state.images, { ...image, path }], film: null })
    else showToast('选择图片失败')
  }
}

/** Gives the picked pictures to add: each picture once, up to the limit. `note` tells the user what was left out. */
export function chooseNew(
  images: readonly PublishImageItem[],
  picked: readonly PublishImageItem[],
): { added: PublishImageItem[]; note?: string } {
  const known = new Set(images.map(({ source }) => source))
  const fresh = picked.filter(({ source }) => !known.has(source) && known.add(source))
  const added = fresh.slice(0, MAX_PICTURES - images.length)
  if (added.length === 0) return { added, note: '未添加新的图片' }
  const tooMany = images.length + picked.length > MAX_PICTURES
  return { added, ...(tooMany && { note: '最多只能选择4张图片，已自动截取前4张' }) }
}

async function pickVideo(form: PublishFormNotifier, page: AbortSignal): Promise<void> {
  const picked = await pickVideoFromAlbum(page)
  if (!picked) return
  form.change({ preparing: true })
  const [film, cover] = [await platform.files.read(picked), await makeVideoCover(picked)]
  if (page.aborted) return
  if (!film || !cover) return showToast('生成视频封面失败，请重新选择')
  const name = picked.slice(picked.lastIndexOf('/') + 1)
  const { path } = platform.files.create(name, await withoutNotes(film))
  form.change({ images: [], film: { path, cover } })
}
