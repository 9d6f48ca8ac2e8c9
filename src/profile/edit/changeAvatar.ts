import { changeSessionUser } from '~/account/session/changeSessionUser'
import { userScope } from '~/core/userScope'
import { pickAndCropImage } from '~/media/crop/cropImageFile'
import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import { ApiError } from '~/net/ApiError'
import { askAgainIfLost } from '~/net/askAgainIfLost'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { tellFailure } from '~/ui/feedback/errors'
import { runWithLoadingDialog } from '~/ui/feedback/loading'
import { showToast } from '~/ui/feedback/toast'
import { profileApi, WOULD_LOSE_REAL_MARK } from '../profileApi'

/**
 * Lets the user choose and crop a new portrait, and saves it. `changed` is then called with the picture's storage key;
 * `lostMark` is true when the picture doesn't show the face that the service has checked.
 */
export async function changeAvatar(
  page: AbortSignal,
  changed: (headPic: string, lostMark: boolean) => unknown,
): Promise<void> {
  for (;;) {
    const path = await pickAndCropImage(page)
    if (!path) return
    const upload = () => new ObjectStorageUploader(page).uploadFile(path, 'user/head', '图片上传失败')
    const headPic = await runWithLoadingDialog('请稍后...', upload, page)
    if (page.aborted) return
    const answer = await save(headPic, page)
    if (answer === 'another') continue
    if (answer === 'failed') return
    void changeSessionUser({ headPic })
    if (page.aborted) return
    await changed(headPic, answer === 'savedWithoutMark')
    return showToast('头像更新成功')
  }
}

type Answer = 'saved' | 'savedWithoutMark' | 'another' | 'failed'

const send = (headPic: string, check: 'True' | 'False') =>
  askAgainIfLost(() => profileApi.requestUpdateHeadPic({ headPic, check }), userScope.signal)

async function save(headPic: string, page: AbortSignal): Promise<Answer> {
  try {
    await send(headPic, 'True')
    return 'saved'
  } catch (error) {
    const canAsk = error instanceof ApiError && error.code === WOULD_LOSE_REAL_MARK && !page.aborted
    if (!canAsk) return failed(error)
    const another = await showConfirmDialog(error.reason || '当前头像将失去真人标识，请确认是否继续使用', {
      title: '修改提示',
      confirmText: '修改头像',
      cancelText: '确定使用',
      dismissible: false,
      signal: page,
    })
    // Only a tap on the button gives up the mark, not a dialog that closes some other way.
    if (another !== false) return another ? 'another' : 'failed'
  }
  try {
    await send(headPic, 'False')
    return 'savedWithoutMark'
  } catch (error) {
    return failed(error)
  }
}

function failed(error: unknown): 'failed' {
  tellFailure(error, '更新失败: ')
  return 'failed'
}
