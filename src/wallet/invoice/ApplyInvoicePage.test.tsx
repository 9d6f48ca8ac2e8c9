// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { logIn, takePhone, world } from '~/im/testMessaging'
import type { Page } from '~/navigation/Page'
import { PageContext } from '~/navigation/usePage'
import { ApiError } from '~/net/ApiError'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import ApplyInvoicePage from './ApplyInvoicePage'

const fill = (fields: Record<string, string>) => {
  for (const [name, value] of Object.entries(fields)) {
    fireEvent.change(screen.getByLabelText(name), { target: { value } })
  }
}

test('an invoice for a company carries its tax number, one for a person needs none', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  const asked: object[] = []
  world.answers.set('info', () => ({ money: 88.5 }))
  world.answers.set('create', (form) => void asked.push(form))
  await drawPage(<ApplyInvoicePage />)
  screen.getByText('88.5元')
  expect(screen.queryByLabelText('公司税号')).toBeNull()
  fill({ 抬头名称: '陈屿', 电子邮箱: 'a@b.cn' })
  await tap('申请开票')
  await tap('企业')
  fill({ 抬头名称: '海边花店', 公司税号: '91310000' })
  await tap('申请开票')
  expect(asked).toMatchObject([
    { titleType: 'PERSON', name: '陈屿' },
    { titleType: 'COMPANY', name: '海边花店', dutyParagraph: '91310000', eMail: 'a@b.cn' },
  ])
})

test('whoever has left the page by then still reads that there will be no invoice', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  const left = new AbortController()
  world.answers.set('info', () => ({ money: 88.5 }))
  world.answers.set('create', () => {
    left.abort()
    throw new ApiError(400, '系统繁忙')
  })
  render(
    <PageContext value={{ key: 'p', path: '/', signal: left.signal } as Page}>
      <ApplyInvoicePage />
    </PageContext>,
  )
  await pass()
  fill({ 抬头名称: '陈屿', 电子邮箱: 'a@b.cn' })
  await tap('申请开票')
  expect(world.toast.mock.calls.flat()).toContain('申请失败: 系统繁忙')
})
