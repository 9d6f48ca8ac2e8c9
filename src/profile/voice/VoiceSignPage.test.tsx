// @vitest-environment happy-dom
import { screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import { ApiError } from '~/net/ApiError'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import VoiceSignPage from './VoiceSignPage'

test('two taps of a screen reader record a voice, and only what the service has taken is told as saved', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  await drawPage(<VoiceSignPage />)
  vi.spyOn(ObjectStorageUploader.prototype, 'uploadFile').mockResolvedValue('user/message/a.wav')
  const save = vi.fn(() => {
    throw new ApiError(400, '含有违规内容')
  })
  world.answers.set('updateVoice', save)
  await tap('长按录制')
  await pass(4000)
  await tap('再点一下 结束录制')
  await tap('提交')
  expect(save).toHaveBeenCalledOnce()
  expect(world.toast.mock.calls.flat()).toEqual([expect.stringContaining('上传失败')])
  // It can be handed in again.
  screen.getByRole('button', { name: '提交' })
})
