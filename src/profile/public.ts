import { parseDecimal } from '~/core/json'
import { readStoredUserId } from '~/core/KeyValueStore'
import { goMainTab } from '~/navigation/goMainTab'
import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import { type TouchEffects, withId } from '~/navigation/touchActions'

export const pages = {
  personalHome: page('/personal-home/:userId', {
    load: () => import('./home/UserHomePage'),
    nolo: () => import('./home/NoloUserHomePage'),
    read: ({ id }) => ({ userId: parseDecimal(id) ?? 0 }),
    once: true,
  }),
  editProfile: page('/edit-profile', { load: () => import('./edit/EditProfilePage') }),
  updateNickname: page('/update-nickname', {
    load: () => import('./fields/NicknameEditPage'),
    read: ({ query }) => ({ nickname: query('nickname') ?? '' }),
  }),
  updateSign: page('/update-sign', {
    load: () => import('./fields/SignEditPage'),
    read: ({ query }) => ({ sign: query('sign') ?? '' }),
  }),
  updateInterestTag: page('/update-interest-tag', { load: () => import('./tags/TagPickerPage') }),
  updateWechat: page('/update-wechat', {
    load: () => import('./fields/WechatEditPage'),
    read: ({ query }) => ({ wxNum: query('wxNum'), attentionContent: query('attentionContent') }),
    feature: '微信绑定',
  }),
  tagManager: page('/tag-manager', {
    load: () => import('./tags/TagManagerPage'),
    read: () => ({ limit: 10 }),
  }),
  voiceSign: page('/voice-sign', { load: () => import('./voice/VoiceSignPage'), feature: '语音录制' }),
  levelCenter: page('/level-center', { load: () => import('./levels/LevelPage') }),
}

export const openPersonalHome = (userId: number) => push(`/personal-home/${userId}`)
export const openEditProfile = () => push('/edit-profile')
export const openUpdateSign = () => push('/update-sign')
/** Resolves with true once the user has handed in a new voice sign. */
export const openVoiceSign = () => push<true>('/voice-sign')
export const openLevelCenter = () => push('/level-center')

/** Blocks a person or unblocks them, and shows this on their home page. Rejects when the request fails. */
export async function setBlack(userId: number, black: boolean): Promise<void> {
  const { userHomePages } = await import('./home/UserHomePageNotifier')
  await userHomePages().setBlack(userId, black)
}

export const touchActions: TouchEffects = {
  UserCenter: () => goMainTab('mine'),
  OtherHomePage: withId(openPersonalHome),
  OpenUserCard: withId(openPersonalHome),
  MineHomePage: () => openPersonalHome(readStoredUserId() ?? 0),
  EditMineHomePage: openEditProfile,
  HomeTown: openEditProfile,
  Birthday: openEditProfile,
  Figure: openEditProfile,
  School: openEditProfile,
  Professional: openEditProfile,
  MySign: openUpdateSign,
  Voice: openVoiceSign,
  Level: openLevelCenter,
}
