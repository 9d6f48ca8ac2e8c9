import { beforeEach, expect, test, vi } from 'vitest'
import { moments } from '~/core/moments'
import { userIdProvider } from '~/core/session'
import { userScope } from '~/core/userScope'
import { postChanges } from '~/feed/models/PostChange'
import { newUserListProvider } from '~/home/lists/homeLists'
import * as greeting from '~/home/strikeUp/payAndGreet'
import { writtenTo } from '~/home/strikeUp/writtenTo'
import { TransportError } from '~/net/TransportError'
import { homeCard, personalInfo } from '~/testing/people'
import { profileApi } from '../profileApi'
import type { PersonalInfo } from './PersonalInfo'
import { userHomePages } from './UserHomePageNotifier'

type Answer = (fields: Partial<PersonalInfo> | Error) => Promise<void>
let asked: { userId: string; answer: Answer }[]
let sent: string[]

beforeEach(() => {
  userScope.end()
  userIdProvider.set(1)
  asked = []
  sent = []
  vi.spyOn(profileApi, 'requestUserHomePage').mockImplementation(
    ({ userId }) =>
      new Promise((resolve, reject) => {
        const answer: Answer = async (fields) => {
          if (fields instanceof Error) reject(fields)
          else resolve(personalInfo(Number(userId), fields))
          await new Promise((done) => setTimeout(done))
        }
        asked.push({ userId, answer })
      }),
  )
  vi.spyOn(profileApi, 'blockUser').mockImplementation(async ({ friendId }) => sent.push(`block ${friendId}`))
  vi.spyOn(profileApi, 'unblockUser').mockImplementation(async ({ friendId }) =>
    sent.push(`unblock ${friendId}`),
  )
})

const pages = () => userHomePages()
const open = (userId: number) => void pages().load(userId)

test('two pages that are open at once keep their own person', async () => {
  open(7)
  open(8)
  await asked[1]?.answer({ nickname: '八' })
  expect(pages().of(7)).toEqual({ detail: null, loading: true, error: null })
  await asked[0]?.answer({ nickname: '七' })
  expect([pages().of(7).detail?.nickname, pages().of(8).detail?.nickname]).toEqual(['七', '八'])

  open(7)
  expect(pages().of(7)).toMatchObject({ detail: { nickname: '七' }, loading: true })
  await asked[2]?.answer(new Error('offline'))
  expect(pages().of(7)).toMatchObject({
    detail: { nickname: '七' },
    loading: false,
    error: new Error('offline'),
  })
  expect(pages().of(8).error).toBeNull()
})

test('an older answer is replaced by itself once the network is back', async () => {
  open(7)
  open(8)
  await asked[0]?.answer({ nickname: '七' })
  await asked[1]?.answer({})
  open(7)
  await asked[2]?.answer(new Error('offline'))
  void moments.networkBack.run()
  await asked[3]?.answer({ nickname: '小七' })
  expect(pages().of(7)).toMatchObject({ detail: { nickname: '小七' }, error: null })
  userScope.end()
  void moments.networkBack.run()
  expect(asked).toHaveLength(4)
})

test('of two loads the one started last wins, and none reaches the next user', async () => {
  open(7)
  open(7)
  await asked[1]?.answer({ nickname: '新' })
  await asked[0]?.answer({ nickname: '旧' })
  expect(pages().of(7).detail?.nickname).toBe('新')

  open(7)
  userScope.end()
  await asked[2]?.answer({ nickname: '别人的' })
  expect(pages().state.size).toBe(0)
})

test('whether somebody has been greeted is turned round once, and the own page is known', async () => {
  open(7)
  await asked[0]?.answer({ greeted: false })
  open(1)
  await asked[1]?.answer({})
  expect(pages().of(7).detail).toMatchObject({ greeted: false, isSelf: false })
  expect(pages().of(1).detail).toMatchObject({ greeted: true, isSelf: true })
  // Some services count only paid greetings.
  writtenTo().add(7)
  open(7)
  await asked[2]?.answer({ greeted: false })
  expect(pages().of(7).detail?.greeted).toBe(true)
})

test('the home list offers no greeting either to somebody whom the user knows by now', async () => {
  newUserListProvider().changeItems(() => [homeCard(7), homeCard(8)])
  for (const greeted of [false, true]) {
    open(7)
    await asked.at(-1)?.answer({ greeted })
  }
  expect(newUserListProvider().state.items.map((card) => card.greeted === true)).toEqual([true, false])
})

test('a deleted post of the user leaves their own page, if they have opened it', async () => {
  open(7)
  await asked[0]?.answer({})
  postChanges().publishDeleted(5)
  expect(asked).toHaveLength(1)
  open(1)
  await asked[1]?.answer({ postNum: 3 })
  postChanges().publishPraise(true, 4)
  expect(asked).toHaveLength(2)
  postChanges().publishDeleted(4)
  await asked[2]?.answer({ postNum: 2 })
  expect([asked[2]?.userId, pages().of(1).detail?.postNum]).toEqual(['1', 2])
})

test('a greeting changes its own person only, also when a load is under way', async () => {
  vi.spyOn(greeting, 'payAndGreet').mockResolvedValue({ outcome: 'done' })
  open(7)
  await asked[0]?.answer({ greeted: false, nickname: '七' })
  open(8)
  await asked[1]?.answer({ greeted: false })
  open(7)
  await pages().payAndGreet(7)
  expect(greeting.payAndGreet).toHaveBeenCalledWith(expect.objectContaining({ userId: 7, nickname: '七' }))
  // The service made the next answer before the greeting.
  await asked[2]?.answer({ greeted: false })
  expect([pages().of(7).detail?.greeted, pages().of(8).detail?.greeted]).toEqual([true, false])
  await asked[3]?.answer({ greeted: true })
  expect(pages().of(7)).toMatchObject({ detail: { greeted: true }, loading: false })
})

test('blocking does what was asked for, with and without a detail', async () => {
  open(7)
  await asked[0]?.answer({ black: false })
  vi.mocked(profileApi.blockUser).mockRejectedValueOnce(new TransportError('receiveTimeout'))
  await pages().setBlack(7, true)
  expect(pages().of(7).detail?.black, 'after a lost answer it is asked for again').toBe(true)
  vi.mocked(profileApi.unblockUser).mockRejectedValueOnce(new Error('offline'))
  await expect(pages().setBlack(7, false)).rejects.toThrow('offline')
  expect(pages().of(7).detail?.black).toBe(true)

  await pages().setBlack(9, true)
  expect([sent, asked.length], 'nobody looks at the other page').toEqual([['block 7', 'block 9'], 1])
})
