// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { TransportError } from '~/net/TransportError'
import { drawPage, tap } from '~/testing/drawnPage'
import TagPickerPage from './TagPickerPage'

test('a user has as many tags as they may, and those that they have chosen', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  const saved: object[] = []
  const tagList = ['爬山', '看海', '唱歌'].map((tagName, at) => ({
    tagId: at + 1,
    tagName,
    selected: at === 0 ? 'True' : '',
  }))
  world.answers.set('tagList', () => ({ totalCount: 2, typeList: [{ typeName: '爱好', tagList }] }))
  world.answers.set('updateTag', (tags) => void saved.push(tags))
  await drawPage(<TagPickerPage />)
  for (const tag of ['看海', '唱歌']) await tap(tag)
  expect(world.toast).toHaveBeenLastCalledWith('最多可选择2个标签')
  for (const tag of ['爬山', '唱歌', '保存']) await tap(tag)
  expect(saved).toEqual([{ tagIds: '2,3' }])

  world.answers.set('updateTag', (tags) => {
    if (saved.push(tags) === 2) throw new TransportError('receiveTimeout')
  })
  await tap('保存')
  expect(world.toast).toHaveBeenLastCalledWith('标签保存成功')
  expect(saved).toHaveLength(3)
})
