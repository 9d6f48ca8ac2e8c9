import { requestedMainTabProvider, requestedSubTabProvider } from '~/core/appState'
import { isWebAddress } from '~/core/isWebAddress'
import { go, pageStack, push } from './navigation'

/** Which check a verification page runs. */
export type VerificationMode = 'realName' | 'realNameCheck' | 'realHead' | 'realHeadCheck'

const encode = encodeURIComponent

/** A path with those pairs that have a value. */
export function withQuery(path: string, pairs: Record<string, string | number | null>): string {
  const query = Object.entries(pairs)
    .filter(([, value]) => value !== null && value !== '')
    .map(([name, value]) => `${name}=${encode(value as string)}`)
    .join('&')
  return query ? `${path}?${query}` : path
}

/** Opens a web page inside the app; true when the user has paid there. */
export async function openWebView(url: string, { title = '' } = {}): Promise<unknown> {
  const address = url.trim()
  if (!isWebAddress(address)) return undefined
  return push(`/webview?url=${encode(address)}&title=${encode(title)}`)
}
export const openPhoneCall = () => push('/phone-call')

export const openPublishVideo = () => push('/publish-video')
export const openAiHall = () => push('/ai-hall')
export const openListenPager = () => push('/listen-pager')
export const openBindPhone = (mobile = '') =>
  push(withQuery('/bind-phone', { mobile: mobile.trim() && mobile }))
export const openYouthModeSwitch = () => push('/youth-mode?isEnabled=0')
export const openVoiceSign = () => push('/voice-sign')
export const openUpdateSign = () => push('/update-sign')

export const openDynamicDetail = (postId: number, extra: unknown = null) =>
  push(`/dynamic-detail/${postId}`, extra)
export const openPublishTrend = ({
  groupId = 0,
  groupName = '',
}: {
  groupId?: number | null
  groupName?: string
} = {}) => push(withQuery('/publish-trend', { groupId: positive(groupId), groupName: groupName.trim() }))
export const openMyDynamic = ({
  nickname = '',
  isSelf = true,
  userId = null,
}: {
  nickname?: string
  isSelf?: boolean
  userId?: number | null
} = {}) =>
  push(
    withQuery('/my-dynamic', { userId: positive(userId), nickname: nickname.trim(), isSelf: String(isSelf) }),
  )
export const openDynamicSquare = () => push('/dynamic-square')

export const openReportRecord = () => push('/report-record')
export const openReportDetail = (id: string) =>
  id.trim() ? push(`/report-detail/${encode(id.trim())}`) : openReportRecord()
export function openReportSubmit(
  userId: number,
  given: { initialReportType?: string | null; initialDetail?: string | null } = {},
) {
  const extra = Object.fromEntries(Object.entries(given).filter(([, text]) => text))
  return push(`/report-submit/${userId}`, Object.keys(extra).length > 0 ? extra : null)
}

/** The pictures of another user, named by `reportUserId`, can be reported. */
export const openImagePreview = (images: readonly string[], { initialIndex = 0, reportUserId = 0 } = {}) =>
  push('/image-preview', { images, initialIndex, reportUserId })

export const openLevelCenter = () => push('/level-center')
export const openTaskCenter = () => push('/task-center')
export const openVipCenter = ({ triggerType = '' } = {}) => push(withQuery('/vip-center', { triggerType }))
export const openRecharge = () => push('/recharge')
export const openAuthCenter = () => push('/auth-center')
export const openRealNameAuth = (mode: VerificationMode = 'realName') => push('/real-name-auth', mode)
export const openRealPeopleAuth = (mode: VerificationMode = 'realHead') => push('/real-people-auth', mode)

export const openSystemMessageList = (targetId: string) => push(`/system-message-list/${encode(targetId)}`)
export const openMessageSettings = () => push('/message-settings')
/** A chat that lies below is returned to: it has one input, and one text in it. */
export async function openChat(
  peerId: string,
  { nickname = '', quoteInfo = null }: { nickname?: string; quoteInfo?: unknown } = {},
): Promise<void> {
  const path = `/chat/${encode(peerId)}`
  if (quoteInfo === null && pageStack.returnTo(path)) return
  await push(
    withQuery(path, { nickname: nickname.trim() && nickname }),
    quoteInfo === null ? null : { quoteInfo },
  )
}
export const openEditProfile = () => push('/edit-profile')
export const openPersonalHome = (userId: number) => push(`/personal-home/${userId}`)

/** Shows a main tab, and on it a sub tab when one is named. Other pages close. */
export function goMainTab(tabKey: string, { subTab = '' }: { subTab?: string | null } = {}): void {
  const key = tabKey.trim()
  if (!key) return
  requestedMainTabProvider().set(key)
  if (subTab?.trim()) requestedSubTabProvider().set(subTab.trim())
  const { top } = pageStack
  const asked = new URLSearchParams(top?.query)
  if (top?.path !== '/' || asked.has('tabKey') || asked.has('tab')) go('/')
}

const positive = (id: number | null): number | null => (id !== null && id > 0 ? id : null)
