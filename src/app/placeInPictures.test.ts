import { expect, test, vi } from 'vitest'
import { materialApi, VideoAuthRecord } from '~/account/material/materialApi'
import { VideoAuthApplyNotifier } from '~/account/material/VideoAuthApplyNotifier'
import { ChatPageActions } from '~/chat/page/ChatPageActions'
import type { ChatInput } from '~/chat/page/input/ChatInput'
import type { ChatDetailNotifier } from '~/chat/state/ChatDetailNotifier'
import { addMedia } from '~/feed/publish/addMedia'
import { PublishFormNotifier } from '~/feed/publish/PublishFormNotifier'
import { uploadFilm, uploadImages } from '~/feed/publish/uploadMedia'
import * as picker from '~/media/pictures/pickImages'
import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import { uploadCover } from '~/media/upload/uploadCover'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { soon } from '~/testing/soon'

// Cameras write the place into pictures and films, which is often the user's home, so the app has to remove it.

vi.mock('~/platform/pictures', () => ({
  readPicture: async () => ({ width: 4000, height: 3000, close() {} }),
  paintJpeg: async () => new Blob(['pixels']),
  firstPictureOf: async () => new Blob(['pixels']),
  measureFilm: async () => ({ duration: 9000, width: 1, height: 1 }),
}))
vi.mock('~/media/crop/cropImageFile', () => ({ cropImageFile: async () => null }))
const kind = vi.hoisted(() => ({ chosen: 'image' }))
vi.mock('~/feed/publish/chooseMediaType', () => ({ chooseMediaType: async () => kind.chosen }))

const PLACE = '+31.2304+121.4737'
const page = new AbortController().signal
type Leave = (path: string) => void

async function writePost(chosen: 'image' | 'video') {
  kind.chosen = chosen
  const form = new PublishFormNotifier({})
  await addMedia(form, page)
  const { images, film } = form.state
  await (film ? uploadFilm(film, page, () => {}) : uploadImages(images, page, () => {}))
}

test.each<[string, files: number, (picked: string, leave: Leave) => Promise<unknown>]>([
  [
    'a picture in a chat',
    1,
    async (_, leave) => {
      const chat = { sendPicture: leave, keepAliveFor() {}, signal: page } as unknown as ChatDetailNotifier
      new ChatPageActions(chat, { closePanel() {} } as ChatInput, '', page).sendPicture()
      await soon(() => expect(leave).toHaveBeenCalled())
    },
  ],
  ['a picture of the album', 1, (picked) => uploadCover(picked, page)],
  ['the pictures of a post', 1, () => writePost('image')],
  ['the film of a post', 2, () => writePost('video')],
  [
    'the photo and the film with which somebody is shown',
    3,
    async () => {
      const form = new VideoAuthApplyNotifier(page)
      await form.pickPhoto()
      await form.chooseVideo()
      await form.submit()
    },
  ],
])('%s leaves the phone without its place', async (_, files, send) => {
  const phone = installFakePlatform()
  const photo = phone.files.create('photo.jpg', new Blob([PLACE], { type: 'image/jpeg' })).path
  const film = phone.files.create('film.mp4', new Blob([`\0\0\0\x19udta${PLACE}`])).path
  vi.spyOn(picker, 'pickOneImage').mockResolvedValue(photo)
  vi.spyOn(picker, 'pickImages').mockResolvedValue([photo])
  vi.spyOn(picker, 'pickVideoFromAlbum').mockResolvedValue(film)
  vi.spyOn(materialApi, 'apply').mockResolvedValue(null)
  vi.spyOn(materialApi, 'videoAuthInfo').mockResolvedValue(VideoAuthRecord.missing)
  const leave = vi.fn<Leave>()
  const upload = async (path: string) => {
    leave(path)
    return 'key'
  }
  vi.spyOn(ObjectStorageUploader.prototype, 'uploadFile').mockImplementation(upload)
  vi.spyOn(ObjectStorageUploader.prototype, 'uploadFiles').mockImplementation((paths) =>
    Promise.all(paths.map(upload)),
  )
  await send(photo, leave)
  const left = await Promise.all(
    leave.mock.calls.map(async ([path]) => (await phone.files.read(path))?.text()),
  )
  expect(left).toHaveLength(files)
  expect(left.join()).not.toContain(PLACE)
})
