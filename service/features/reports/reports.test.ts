import { expect, test, vi } from 'vitest'
import { ReportRecord } from '~/settings/report/reportApi'
import { phoneOf, testService } from '../../testService'
import { deletions } from '../account/deletions'
import { deleteDueAccounts } from '../security/security'
import { filedReports } from './filedReports'

const service = await testService()

test('a reported user reads it at once, and until it is decided also whom they can talk to about it', async () => {
  const [author, target] = [await phoneOf(service, '13800000001'), await phoneOf(service, '13800000002')]
  const idOf = (number: string) => service.world.personByPhone(number)?.id ?? 0
  const read = async () =>
    ((await target.call('social/friend/relation/report/user', { offset: 0 })).data.list as unknown[]).map(
      (one) => ReportRecord.read(one),
    )
  const before = (await read()).length
  const report = { userId: idOf('13800000002'), reportType: 'Harassment', detail: '一直发消息' }
  await author.call('social/friend/relation/report', report)
  const [latest, ...older] = await read()
  expect(older).toHaveLength(before)
  expect(latest).toMatchObject({ operate: true, targetUserId: idOf('13800000001'), detail: '一直发消息' })

  const hasNews = async () =>
    (await target.call('social/friend/relation/report/home')).data.reportUserTag === 'True'
  const blockAll = async (path: string) => {
    for (const { authorId } of filedReports(service.world).against(idOf('13800000002')))
      await target.call(`social/friend/relation/${path}`, { friendId: authorId })
  }
  expect(await hasNews()).toBe(true)
  await blockAll('black')
  expect([await read(), await hasNews()]).toEqual([[], false])
  await blockAll('recover')
  expect(await read()).toEqual([latest, ...older])

  const filed = filedReports(service.world).against(idOf('13800000002'))[0] ?? expect.fail()
  filed.status = 'Done'
  expect((await read())[0]).toMatchObject({ operate: false, targetUserId: 0, targetNickName: '匿名用户' })
})

test('nobody escapes a report by giving up their account', async () => {
  const { world } = service
  const author = await phoneOf(service, '13800000003')
  const { id } = world.personByPhone('13800000004') ?? expect.fail()
  deletions(world).begin(id)
  const clock = vi.spyOn(world, 'now').mockReturnValue(world.now() + 8 * 24 * 3_600_000)
  deleteDueAccounts(world)
  clock.mockRestore()
  const report = { userId: id, reportType: 'Fraud', detail: '骗了我500块' }
  expect((await author.call('social/friend/relation/report', report)).code).toBe(200)
  const [latest] = (await author.call('social/friend/relation/report/creator', { offset: 0 })).data.list
  expect(ReportRecord.read(latest)).toMatchObject({ targetNickName: '已注销', detail: report.detail })
})
