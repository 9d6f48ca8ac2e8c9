import { expect, test, vi } from 'vitest'
import * as crop from '~/media/crop/cropImageFile'
import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import * as toast from '~/ui/feedback/toast'
import { profileApi, WOULD_LOSE_REAL_MARK } from '../profileApi'
import { changeAvatar } from './changeAvatar'
import { EditableProfile, ProfilePhotoItem } from './EditableProfile'
import { EditProfileNotifier } from './EditProfileNotifier'

const page = new AbortController().signal

test('what was saved is loaded anew; when that fails, the page stays and the user hears of both', async () => {
  const toasts: string[] = []
  vi.spyOn(toast, 'showToast').mockImplementation((text) => void toasts.push(text))
  const load = vi
    .spyOn(profileApi, 'requestEditBasic')
    .mockResolvedValueOnce(EditableProfile.make({ birthday: '1995-03-07' }))
    .mockResolvedValueOnce(EditableProfile.make({ birthday: '1996-03-07' }))
    .mockRejectedValue(new Error('没有网络'))
  const editor = new EditProfileNotifier(page)
  await editor.refresh()
  const save = { send: async () => null, done: '生日更新成功', failed: '保存失败: ' }
  await editor.save(save)
  expect([editor.profile.birthday, toasts]).toEqual(['1996-03-07', ['生日更新成功']])
  await editor.save(save)
  expect([editor.profile.birthday, toasts.slice(1)]).toEqual([
    '1996-03-07',
    ['加载失败，请稍后重试', '生日更新成功'],
  ])
  await editor.save({ ...save, send: () => Promise.reject(new Error('满18岁才能使用')) })
  expect([load.mock.calls.length, toasts.at(-1)]).toEqual([3, '保存失败: 满18岁才能使用'])
})

test('a load that gives way to a newer one, since a verification has just been saved, is no failure', async () => {
  const shown = vi.spyOn(toast, 'showToast').mockImplementation(() => {})
  const profile = EditableProfile.make({})
  let answerLater = () => {}
  vi.spyOn(profileApi, 'requestEditBasic')
    .mockResolvedValueOnce(profile)
    .mockResolvedValueOnce(profile)
    .mockReturnValueOnce(new Promise((resolve) => (answerLater = () => resolve(profile))))
  const editor = new EditProfileNotifier(page)
  await editor.refresh()
  const older = editor.load()
  void editor.reloadChanged()
  await new Promise((resolve) => setTimeout(resolve))
  answerLater()
  await older
  expect(shown).not.toHaveBeenCalled()
})

test('a name that was saved meanwhile outlasts an older answer', async () => {
  vi.spyOn(profileApi, 'requestEditBasic').mockImplementation(async () =>
    EditableProfile.make({ nickname: '小满' }),
  )
  const editor = new EditProfileNotifier(page)
  await editor.refresh()
  const late = editor.reloadChanged()
  editor.show({ nickname: '大满' })
  await late
  expect(editor.profile.nickname).toBe('大满')
})

test('a save whose answer was lost is sent once more; a picture is looked for, or the album would have it twice', async () => {
  const toasts: string[] = []
  vi.spyOn(toast, 'showToast').mockImplementation((text) => void toasts.push(text))
  const picList = [ProfilePhotoItem.make({ coverPic: 'a.jpg', logId: 1 })]
  vi.spyOn(profileApi, 'requestEditBasic').mockResolvedValue(EditableProfile.make({ picList }))
  const lost = () =>
    vi.fn().mockRejectedValueOnce(new TransportError('receiveTimeout')).mockResolvedValue(null)
  const editor = new EditProfileNotifier(page)
  const [picture, birthday] = [lost(), lost()]
  await editor.save({ send: picture, done: '封面更新成功', once: true })
  expect(editor.profile.picList).toEqual(picList)
  await editor.save({ send: birthday, done: '生日更新成功', failed: '保存失败: ' })
  expect([picture.mock.calls.length, birthday.mock.calls.length, toasts]).toEqual([
    1,
    2,
    ['请求超时，请稍后重试', '生日更新成功'],
  ])
})

test.each([
  [400, '系统繁忙'],
  [WOULD_LOSE_REAL_MARK, '当前头像将失去真人标识'],
])(
  'whoever has left the page by then still reads that their choice or portrait was not saved: %i',
  async (code, reason) => {
    const toasts: string[] = []
    vi.spyOn(toast, 'showToast').mockImplementation((text) => void toasts.push(text))
    vi.spyOn(crop, 'pickAndCropImage').mockResolvedValue('own')
    vi.spyOn(ObjectStorageUploader.prototype, 'uploadFile').mockResolvedValue('key')
    const left = new AbortController()
    const refuse = async () => {
      left.abort()
      throw new ApiError(code, reason)
    }
    vi.spyOn(profileApi, 'requestUpdateHeadPic').mockImplementation(refuse)
    await changeAvatar(left.signal, () => {})
    await new EditProfileNotifier(left.signal).save({ send: refuse, done: '', failed: '保存失败: ' })
    expect(toasts).toEqual([`更新失败: ${reason}`, `保存失败: ${reason}`])
  },
)
