import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { addPictures, photo } from './addPictures'
import { logIn, openTab, Place, readsToast } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

async function enter(number: string): Promise<Page> {
  const page = await place.start(await place.phone({ located: true }))
  await logIn(page, number)
  return page
}

test('somebody writes a post, goes on with it after a reload, is liked and deletes it', async () => {
  const author = await enter('13800000002')
  const friend = await enter('13800000001')
  await openTab(author, '动态')
  await author.getByRole('tab', { name: '最新' }).click()
  await author.getByRole('button', { name: '发动态' }).click()
  const text = author.getByLabel('动态内容')
  await text.fill('今天的违规晚霞')
  await addPictures(author, await photo('a.jpg', '#f80'), await photo('b.jpg', '#08f'))
  await author.getByRole('button', { name: '删除图片2' }).waitFor()
  await author.goBack()
  await author.getByRole('button', { name: '保存', exact: true }).click()
  await text.waitFor({ state: 'detached' })

  await author.reload()
  await openTab(author, '动态')
  await author.getByRole('tab', { name: '最新' }).click()
  await author.getByRole('button', { name: '发动态' }).click()
  await author.getByRole('button', { name: '删除图片2' }).waitFor()
  expect(await text.inputValue()).toBe('今天的违规晚霞')

  await author.getByRole('button', { name: '立即发布' }).click()
  await author.getByRole('button', { name: '查看图片1，涉嫌违规' }).waitFor()
  await text.pressSequentially('，你也看到了吗')
  expect(await author.locator('mark').allInnerTexts()).toEqual(['违规'])
  await text.fill('今天的晚霞')
  await author.getByRole('button', { name: '删除图片1' }).click()
  await addPictures(author, await photo('c.jpg', '#e0f'))
  await author.getByRole('button', { name: '删除图片2' }).waitFor()
  await readsToast(author, '发布成功,等待系统审核', author.getByRole('button', { name: '立即发布' }).click())
  // The square's other tabs stay in the document beside the selected one, but inert.
  const posts = author.getByRole('article').and(author.locator(':not([inert] *)'))
  await posts.first().getByText('今天的晚霞').waitFor()

  // Others see the post once it has been reviewed.
  await openTab(friend, '动态')
  await friend.getByRole('tab', { name: '最新' }).click()
  const seen = friend.getByRole('article').filter({ hasText: '今天的晚霞' })
  await expect
    .poll(async () => {
      if (await seen.count()) return true
      await friend.reload()
      await openTab(friend, '动态')
      await friend.getByRole('tab', { name: '最新' }).click()
      await friend.getByRole('article').first().waitFor()
      return (await seen.count()) > 0
    })
    .toBe(true)
  await seen.getByRole('button', { name: /^赞/ }).click()

  await openTab(author, '消息')
  await author.getByText('点赞', { exact: true }).click()
  const fan = place.service.world.personByPhone('13800000001')?.nickname
  const notice = author.getByRole('article').filter({ hasText: fan })
  await notice.getByRole('button', { name: '今天的晚霞' }).click()
  await author.getByRole('button', { name: '更多' }).click()
  await author.getByRole('button', { name: '删除', exact: true }).click()
  await readsToast(author, '删除成功', author.getByRole('button', { name: '确定' }).click())
  await author.goBack()
  await openTab(author, '动态')
  await posts.first().waitFor()
  expect(await posts.getByText('今天的晚霞').count()).toBe(0)
  expect(place.errors).toEqual([])
})
