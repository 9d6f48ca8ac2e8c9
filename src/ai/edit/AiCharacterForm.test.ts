import { beforeEach, expect, test, vi } from 'vitest'
import { clearStoredSessionKeys } from '~/account/session/storedSession'
import { KeyValueStore } from '~/core/KeyValueStore'
import { userIdProvider } from '~/core/session'
import { userScope } from '~/core/userScope'
import type { PageHandle } from '~/navigation/usePage'
import { TransportError } from '~/net/TransportError'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { soon } from '~/testing/soon'
import { toastQueue } from '~/ui/feedback/toast'
import { aiRobotApi } from '../aiRobotApi'
import { AiHallRobot, AiTagsData } from '../models/AiHallRobot'
import { ownAiCharacters } from '../own/OwnAiCharacters'
import { AiCharacterForm, type AiCharacterFormState, LAST_STEP, TAGS_FULL } from './AiCharacterForm'
import { keepCompanion } from './keepCompanion'
import { saveCharacter } from './saveCharacter'

vi.mock('~/ui/helpers/dismissKeyboard', () => ({ dismissKeyboard() {} }))

let said: () => string[]
beforeEach(() => {
  installFakePlatform()
  const toast = vi.spyOn(toastQueue, 'enqueue')
  said = () => toast.mock.calls.map(([text]) => text)
})

const tags = AiTagsData.read({ characterTags: '温柔, ,开朗 ', hobbyTags: '看书', speakStyleTags: '幽默' })
const newForm = (robot: AiHallRobot | null = null) => new AiCharacterForm({ tags, robot })

const choose = (category: 'character' | 'hobby' | 'speakStyle', tag: string) => (form: AiCharacterForm) =>
  form.toggleTag(category, tag)
const fill = (fields: Partial<AiCharacterFormState>) => (form: AiCharacterForm) => form.set(fields)

test('each step asks for what is missing, one thing after the other', () => {
  const form = newForm()
  const steps: [text: string, step: number, answer: (form: AiCharacterForm) => void][] = [
    ['请上传头像', 0, fill({ headPic: 'a.jpg' })],
    ['请填写昵称', 0, fill({ nickname: '  ' })],
    ['请填写昵称', 0, fill({ nickname: ' 小雪 ' })],
    ['请选择性别', 0, fill({ sex: 'Female' })],
    ['请选择生日', 0, fill({ birthday: '1999-03-05' })],
    ['请选择音色', 0, fill({ voiceId: 'v1' })],
    ['请填写职业', 0, fill({ profession: '教练' })],
    ['请选择学历', 0, fill({ education: 'Master' })],
    ['请选择性格标签', 1, choose('character', '温柔')],
    ['请选择语言风格标签', 1, choose('speakStyle', '幽默')],
    ['请输入ta是你的', LAST_STEP, fill({ robotAreYou: '同桌' })],
    ['请填写人物故事', LAST_STEP, fill({ story: '在雪里长大' })],
    ['请填写开场白', LAST_STEP, fill({ prologue: '你好' })],
  ]
  for (const [text, step, answer] of steps) {
    expect(form.validate(LAST_STEP)).toBe(false)
    expect(said().at(-1)).toBe(text)
    expect(form.validate(step - 1)).toBe(true)
    answer(form)
  }
  expect(form.validate(LAST_STEP)).toBe(true)
  expect(form.toRequestMap()).toMatchObject({
    nickName: '小雪',
    character: '温柔',
    hobby: '',
    intro: '在雪里长大',
  })
  expect(form.toRequestMap()).not.toHaveProperty('robotId')
})

test('three tags are enough; a tapped one goes, an own one is offered from then on', () => {
  const form = newForm()
  for (const tag of ['一,', '二']) form.addCustomTag('hobby', tag)
  form.toggleTag('hobby', '看书')
  form.toggleTag('hobby', '四')
  expect(said()).toEqual([TAGS_FULL])
  expect([form.state.tags.hobby, form.state.tagOptions.hobby]).toEqual([
    ['一', '二', '看书'],
    ['看书', '一', '二'],
  ])
  form.toggleTag('hobby', '一')
  expect(form.toRequestMap().hobby).toBe('二,看书')
})

test('a character comes back as it was sent, with its own tags among the choices', () => {
  const robot = AiHallRobot.read({
    robotId: '1000000020',
    nickName: '小雪',
    character: '温柔, 固执,',
    robotRole: 'x',
    intro: '故事',
    robotStory: '另一个',
    marriageStatusStr: '保密',
    education: 'Nobody',
  })
  const form = newForm(robot)
  expect(form.state).toMatchObject({
    story: '故事',
    marriageLabel: '保密',
    educationLabel: '',
    tags: { character: ['温柔', '固执'] },
    tagOptions: { character: ['温柔', '开朗', '固执'] },
  })
  expect(form.toRequestMap()).toMatchObject({
    robotId: 1_000_000_020,
    character: '温柔,固执',
    robotRole: 'x',
  })
})

test('what was said of a new companion outlives the app, but not its page nor the making', async () => {
  KeyValueStore.reset()
  await KeyValueStore.instance()
  const open = () => {
    const [form, page] = [newForm(), new AbortController()]
    return { form, page, forget: keepCompanion(form, page.signal) }
  }
  const first = open()
  first.form.set({ nickname: '小雪', step: 1 })
  first.form.toggleTag('hobby', '看书')
  await soon(() => expect(open().form.state.tags.hobby).toEqual(['看书']))
  const second = open()
  expect(second.form.state).toMatchObject({ nickname: '小雪', step: 1 })
  second.forget()
  second.form.set({ nickname: '阿雪' })
  expect(open().form.state.nickname).toBe('')
  const third = open()
  third.form.set({ nickname: '阿雪' })
  third.page.abort()
  expect(open().form.state.nickname).toBe('')
})

test('what was said of a new companion waits for its maker, who has logged in on another device meanwhile', async () => {
  KeyValueStore.reset()
  await KeyValueStore.instance()
  const open = (userId: number) => {
    userIdProvider.set(userId)
    const [form, page] = [newForm(), new AbortController()]
    keepCompanion(form, page.signal)
    return { form, page, name: form.state.nickname }
  }
  const { form, page } = open(7)
  form.set({ nickname: '小雪' })
  await soon(() => expect(open(7).name).toBe('小雪'))
  // The end of a login closes its pages.
  userScope.end()
  page.abort()
  await clearStoredSessionKeys()
  expect([open(8).name, open(7).name]).toEqual(['', '小雪'])
})

test('a companion is made once, however often its answer is lost, and another one from a form further below', async () => {
  KeyValueStore.reset()
  await KeyValueStore.instance()
  const create = vi.spyOn(aiRobotApi, 'create').mockResolvedValue({ robotId: 0 })
  vi.spyOn(ownAiCharacters(), 'reloadChanged').mockResolvedValue()
  const open = () => {
    const form = newForm()
    const forget = keepCompanion(form, new AbortController().signal)
    const page = { signal: new AbortController().signal, pop() {} } as unknown as PageHandle
    return { form, make: () => saveCharacter(form, page, forget) }
  }
  const below = open()
  const answers = { headPic: 'a', nickname: '小雪', sex: 'Female', birthday: '1999-03-05', voiceId: 'v1' }
  const more = { profession: '教练', education: 'Master', robotAreYou: '同桌', story: '雪', prologue: '你好' }
  below.form.set({ ...answers, ...more })
  below.form.toggleTag('character', '温柔')
  below.form.toggleTag('speakStyle', '幽默')
  await soon(() => expect(open().form.validate(LAST_STEP)).toBe(true))

  const above = open()
  create.mockRejectedValueOnce(new TransportError('badResponse', { status: 502 }))
  await expect(above.make()).rejects.toThrow()
  for (const { make } of [above, below, below]) await make()
  const [lost, again, ...others] = create.mock.calls.map(([{ attemptId }]) => attemptId)
  expect(again).toBe(lost)
  expect(new Set([again, ...others]).size).toBe(3)
})
