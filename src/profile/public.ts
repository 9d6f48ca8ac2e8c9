import { parseDecimal } from '~/core/json'
import { readStoredUserId } from '~/core/KeyValueStore'
import { goMainTab } from '~/navigation/goMainTab'
import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import { type TouchEffects, withId } from '~/navigation/touchActions'
import { unbuilt } from '~/navigation/unbuilt'

export const pages = {
  personalHome: page('/personal-home/:userId', {
    load: () => import('./home/UserHomePage'),
    read: ({ id }) => ({ userId: parseDecimal(id) ?? 0 }),
  }),
  editProfile: page('/edit-profile', { load: unbuilt('编辑资料') }),
  updateNickname: page('/update-nickname', {
    load: unbuilt('修改昵称'),
    read: ({ query }) => ({ nickname: query('nickname') ?? '' }),
  }),
  updateSign: page('/update-sign', {
    load: unbuilt('个性签名'),
    read: ({ query }) => ({ sign: query('sign') ?? '' }),
  }),
  updateInterestTag: page('/update-interest-tag', { load: unbuilt('兴趣标签') }),
  updateWechat: page('/update-wechat', {
    load: unbuilt('微信绑定'),
    read: ({ query }) => ({ wxNum: query('wxNum'), attentionContent: query('attentionContent') }),
    feature: '微信绑定',
  }),
  tagManager: page('/tag-manager', { load: unbuilt('标签管理'), read: () => ({ limit: 10 }) }),
  voiceSign: page('/voice-sign', { load: unbuilt('语音录制'), feature: '语音录制' }),
  levelCenter: page('/level-center', { load: unbuilt('等级中心') }),
}

export const openPersonalHome = (userId: number) => push(`/personal-home/${userId}`)
export const openEditProfile = () => push('/edit-profile')
export const openUpdateSign = () => push('/update-sign')
export const openVoiceSign = () => push('/voice-sign')
export const openLevelCenter = () => push('/level-center')

/** Blocks somebody, or takes it back, and his home page shows it. Rejects when the request fails. */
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
