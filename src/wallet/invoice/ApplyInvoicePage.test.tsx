// @vitest-environment happy-dom
import { fireEvent, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { drawPage, tap } from '~/testing/drawnPage'
import ApplyInvoicePage from './ApplyInvoicePage'

test('an invoice for a company carries its tax number, one for a person needs none', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  const asked: object[] = []
  world.answers.set('info', () => ({ money: 88.5 }))
  world.answers.set('create', (form) => void asked.push(form))
  const fill = (fields: Record<string, string>) => {
    for (const [name, value] of Object.entries(fields)) {
      fireEvent.change(screen.getByLabelText(name), { target: { value } })
    }
  }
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
