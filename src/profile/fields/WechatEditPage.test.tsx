// @vitest-environment happy-dom
import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import type { Page } from '~/navigation/Page'
import { PageContext } from '~/navigation/usePage'
import { ApiError } from '~/net/ApiError'
import * as toast from '~/ui/feedback/toast'
import { profileApi } from '../profileApi'
import WechatEditPage from './WechatEditPage'

test('whoever has left the page by then reads that their WeChat id was not saved', async () => {
  const told = vi.spyOn(toast, 'showToast').mockImplementation(() => {})
  const left = new AbortController()
  vi.spyOn(profileApi, 'requestUpdateWx').mockImplementation(async () => {
    left.abort()
    throw new ApiError(400, '微信号不存在')
  })
  const page = { key: 'p', path: '/', signal: left.signal } as Page
  render(
    <PageContext value={page}>
      <WechatEditPage wxNum="xiaoman2001" attentionContent={null} />
    </PageContext>,
  )
  await act(async () => fireEvent.click(screen.getByRole('button', { name: '保存' })))
  expect(told.mock.calls.map(([text]) => text)).toEqual(['保存失败: 微信号不存在'])
})
