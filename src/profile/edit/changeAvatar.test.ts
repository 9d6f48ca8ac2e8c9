import { beforeEach, expect, test, vi } from 'vitest'
import * as session from '~/account/session/changeSessionUser'
import * as crop from '~/media/crop/cropImageFile'
import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import * as dialog from '~/ui/dialogs/showConfirmDialog'
import { profileApi, WOULD_LOSE_REAL_MARK } from '../profileApi'
import { changeAvatar } from './changeAvatar'

beforeEach(() => {
  installFakePlatform()
})

// The service knows the user's face, which only the picture "own" shows.
test.each<
  [string, picks: string[], answers: (boolean | undefined)[], changed: [string, boolean][], lost?: number]
>([
  ["the user's own face keeps the mark", ['own'], [], [['own', false]]],
  ['another face asks for another picture', ['dog', 'own'], [true], [['own', false]]],
  ['or costs the mark, if the user agrees', ['dog'], [false], [['dog', true]]],
  ['a question without an answer changes nothing', ['dog'], [undefined], []],
  ['nor does who goes without a picture', ['dog'], [true], []],
  ['is saved although the first answer is lost', ['own'], [], [['own', false]], 1],
])('a new portrait: %s', async (_, picks, answers, changed, lost = 0) => {
  vi.spyOn(crop, 'pickAndCropImage').mockImplementation(async () => picks.shift() ?? null)
  vi.spyOn(ObjectStorageUploader.prototype, 'uploadFile').mockImplementation(async (path) => path)
  vi.spyOn(dialog, 'showConfirmDialog').mockImplementation(async (question) => {
    expect(question).toBe('当前头像将失去真人标识，请确认是否继续使用')
    return answers.shift()
  })
  vi.spyOn(profileApi, 'requestUpdateHeadPic').mockImplementation(async ({ headPic, check }) => {
    if (lost-- > 0) throw new TransportError('receiveTimeout')
    if (headPic !== 'own' && check === 'True') throw new ApiError(WOULD_LOSE_REAL_MARK, '')
    return null
  })
  const shownElsewhere = vi.spyOn(session, 'changeSessionUser').mockResolvedValue()
  const heard = vi.fn()
  await changeAvatar(new AbortController().signal, heard)
  expect(heard.mock.calls).toEqual(changed)
  expect(shownElsewhere.mock.calls).toEqual(changed.map(([headPic]) => [{ headPic }]))
})
