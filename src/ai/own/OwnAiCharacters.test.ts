import { beforeEach, expect, test, vi } from 'vitest'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { soon } from '~/testing/soon'
import { aiRobotApi } from '../aiRobotApi'
import { AiCharacterForm } from '../edit/AiCharacterForm'
import { deleteCover } from '../edit/changeCover'
import { AiCoverPic, AiHallRobot, AiMyListData, AiMyRobot, AiTagsData } from '../models/AiHallRobot'
import { OwnAiCharacters } from './OwnAiCharacters'

const SNOW = 1_000_000_020
const ICE = 1_000_000_021
const listOf = (...ids: number[]) =>
  AiMyListData.make({ robotList: ids.map((robotId) => AiMyRobot.make({ robotId })) })

beforeEach(() => void installFakePlatform())

/** Gives a loaded list, and a way to answer its next loads. */
async function loadedList() {
  const answers: ((list: AiMyListData | Error) => void)[] = []
  vi.spyOn(aiRobotApi, 'myRobots').mockImplementation(
    () =>
      new Promise((resolve, reject) => {
        answers.push((list) => (list instanceof Error ? reject(list) : resolve(list)))
      }),
  )
  const own = new OwnAiCharacters(new AbortController().signal)
  const loaded = own.refresh()
  answers.shift()?.(listOf(SNOW, ICE))
  await loaded
  return { own, answers, ids: () => own.state.data?.robotList.map(({ robotId }) => robotId) }
}

test('a character that is deleted while the list loads does not come back', async () => {
  const { own, answers, ids } = await loadedList()
  vi.spyOn(aiRobotApi, 'deleteRobot').mockResolvedValue(null)
  const pulled = own.load()
  await own.deleteCharacter(SNOW)
  expect(ids()).toEqual([ICE])
  const [old, fresh] = answers
  old?.(listOf(SNOW, ICE))
  await pulled
  expect(ids()).toEqual([ICE])
  fresh?.(listOf(ICE))
  await soon(() => expect(ids()).toEqual([ICE]))
})

test('a character whose deletion was answered into a dead line goes, with its chat', async () => {
  const { own, answers, ids } = await loadedList()
  vi.spyOn(aiRobotApi, 'deleteRobot').mockRejectedValue(new Error('人物不存在'))
  const deleteChat = vi.spyOn(conversationList(), 'deleteConversation').mockResolvedValue(true)
  const deleted = own.deleteCharacter(SNOW)
  await soon(() => expect(answers).toHaveLength(1))
  answers.shift()?.(listOf(ICE))
  await deleted
  expect(ids()).toEqual([ICE])
  expect(deleteChat).toHaveBeenCalledWith(String(SNOW))

  const unknown = expect(own.deleteCharacter(ICE)).rejects.toThrow('人物不存在')
  await soon(() => expect(answers).toHaveLength(2))
  answers[1]?.(new Error('没有网络'))
  await unknown
  expect(ids()).toEqual([ICE])
})

test('what the service has answered decides, not what fails after it', async () => {
  const { own, answers, ids } = await loadedList()
  const deleteRobot = vi.spyOn(aiRobotApi, 'deleteRobot').mockRejectedValueOnce(new Error('人物不存在'))
  const refused = expect(own.deleteCharacter(SNOW)).rejects.toThrow('人物不存在')
  await soon(() => expect(answers).toHaveLength(1))
  answers.shift()?.(listOf(SNOW, ICE))
  await refused
  expect(ids()).toEqual([SNOW, ICE])

  deleteRobot.mockResolvedValue(null)
  vi.spyOn(conversationList(), 'deleteConversation').mockRejectedValue(new Error())
  await own.deleteCharacter(SNOW)
  answers.shift()?.(new Error())
  expect(ids()).toEqual([ICE])

  const coverList = [1, 2].map((coverId) => AiCoverPic.make({ coverId, coverPic: `${coverId}.jpg` }))
  const robot = AiHallRobot.make({ robotId: ICE, coverList })
  const form = new AiCharacterForm({ tags: AiTagsData.make(), robot })
  const updateCover = vi.spyOn(aiRobotApi, 'updateCover').mockResolvedValue(null)
  vi.spyOn(aiRobotApi, 'robotInfo').mockRejectedValue(new Error())
  await deleteCover(form, coverList[0]!)
  expect(updateCover).toHaveBeenCalledExactlyOnceWith({ robotId: ICE, coverId: 1 })
  expect(form.state.covers).toEqual([coverList[1]])
})
