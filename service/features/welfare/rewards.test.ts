import { expect, test, vi } from 'vitest'
import { ChatHomeInfo } from '~/im/models/ChatHomeInfo'
import { EditableProfile } from '~/profile/edit/EditableProfile'
import { SignInInfo } from '~/wallet/signIn/SignInInfo'
import { TaskHomeInfo } from '~/wallet/tasks/TaskHomeInfo'
import { phoneOf, testService } from '../../testService'

const service = await testService()
const { world } = service

test('a task brings its reward at once and once, the same that the app has named everywhere', async () => {
  const phone = await phoneOf(service, '13911112222')
  const me = world.personByPhone('13911112222') ?? expect.fail()
  /** What the strip above the messages, the task centre and the editor offer, by the task's name. */
  const offered = async () => {
    const [home, tasks, profile] = await Promise.all(
      ['social/friend/chat/home', 'user/task/homeV2', 'user/acct/info/editBasic'].map((path) =>
        phone.call(path),
      ),
    )
    const strip = ChatHomeInfo.read(home?.data)
      .actReceiveMessages.flatMap(({ receiveMessages }) => receiveMessages)
      .map(({ title, tipsInfo }) => [title, `+${tipsInfo?.textParams.coins}`])
    const centre = TaskHomeInfo.read(tasks?.data)
      .typeList.flatMap(({ taskList }) => taskList)
      .filter(({ taskStatus }) => taskStatus !== 'Finish')
      .map(({ taskName, awardInfo }) => [taskName.replace(/ .*/, ''), awardInfo])
    const { coverAward, voiceSignAward } = EditableProfile.read(profile?.data).awardInfo ?? {}
    const editor = { photo: coverAward?.awardName, voice: voiceSignAward?.awardName }
    return { strip: Object.fromEntries(strip), centre: Object.fromEntries(centre), editor }
  }

  const before = await offered()
  expect(before.strip).toEqual(before.centre)
  const today = SignInInfo.read((await phone.call('user/welfare/signin/info')).data).signDetailList[0]
  expect(before.centre).toMatchObject({
    每日签到: `+${today?.count}金币`,
    上传一张生活照: before.editor.photo,
    录制语音签名: before.editor.voice,
  })

  const coverPic = `user/cover/${me.id}/abcdefghijklmno1.jpg`
  await fetch(service.url + world.objects.signPut(me.id, coverPic).path, { method: 'PUT', body: 'a photo' })
  const done = [
    ['每日签到', () => phone.call('user/welfare/signin/sign', { dayIndex: 1 })],
    ['上传一张生活照', () => phone.call('user/acct/data/updateCover', { coverPic, logId: 0 })],
    [
      '和3个人打招呼',
      () => {
        for (const to of [10_001, 10_002, 10_003])
          world.tell('messageSent', { from: me.id, to, content: { kind: 'text', text: '你好' } })
      },
    ],
  ] as const
  for (const [name, act] of done) {
    for (const coins of [Number.parseInt(before.centre[name], 10), 0]) {
      const had = world.ledger.coinsOf(me.id)
      await act()
      expect([name, world.ledger.coinsOf(me.id) - had]).toEqual([name, coins])
    }
  }
  const after = await offered()
  expect(after.strip).toEqual(after.centre)
  for (const [name] of done) expect(after.centre).not.toHaveProperty(name)
  expect(after.editor.photo).toBeUndefined()

  vi.spyOn(world, 'now').mockReturnValue(world.now() + 24 * 60 * 60_000)
  const { centre } = await offered()
  expect([centre.和3个人打招呼, centre.上传一张生活照]).toEqual([before.centre.和3个人打招呼, undefined])
})
