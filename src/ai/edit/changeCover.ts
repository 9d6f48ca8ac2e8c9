import { pickOneImage } from '~/media/pictures/pickImages'
import { uploadCover } from '~/media/upload/uploadCover'
import { log } from '~/platform/log'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { aiRobotApi } from '../aiRobotApi'
import { AiCoverPic } from '../models/AiHallRobot'
import type { AiCharacterForm } from './AiCharacterForm'

/** Lets the user choose a picture, and adds it, or replaces `replaced` with it. */
export async function editCover(
  form: AiCharacterForm,
  replaced: AiCoverPic | null,
  signal: AbortSignal,
): Promise<void> {
  const path = await pickOneImage(signal)
  if (!path) return
  await form.whileUploading(async () => {
    const coverPic = await uploadCover(path, signal)
    signal.throwIfAborted()
    const isDone = await updateCover(form, coverPic, replaced, '封面操作失败: ')
    if (isDone) showToast(replaced ? '封面更新成功' : '封面添加成功')
  })
}

export async function deleteCover(form: AiCharacterForm, cover: AiCoverPic): Promise<void> {
  if (await updateCover(form, null, cover, '删除封面失败: ')) showToast('封面已删除')
}

/**
 * Sends a change of the pictures, and loads them anew. Gives whether the service has made the change, even if the
 * pictures can't be loaded afterwards.
 */
async function updateCover(
  form: AiCharacterForm,
  coverPic: string | null,
  cover: AiCoverPic | null,
  failed: string,
): Promise<boolean> {
  const { robotId } = form
  const coverId = cover && cover.coverId > 0 ? cover.coverId : null
  try {
    await aiRobotApi.updateCover({ robotId, ...(coverId && { coverId }), ...(coverPic && { coverPic }) })
  } catch (error) {
    tellFailure(error, failed)
    return false
  }
  try {
    const { coverList } = await aiRobotApi.robotInfo({ robotId })
    form.set({ covers: coverList })
  } catch (error) {
    log.error('The changed covers could not be loaded', error)
    form.set({ covers: withChange(form.state.covers, coverPic, cover) })
  }
  return true
}

function withChange(covers: readonly AiCoverPic[], coverPic: string | null, changed: AiCoverPic | null) {
  if (!changed) return [...covers, AiCoverPic.make({ coverPic: coverPic ?? '' })]
  return covers.flatMap((one) => (one !== changed ? one : coverPic ? { ...one, coverPic } : []))
}
