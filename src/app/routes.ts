import { isJsonMap, parseBool, parseDecimal, parseInt, parseString } from '~/core/json'
import type { VerificationMode } from '~/navigation/openPages'

/** What a location holds for its page. */
interface RouteValues {
  /** The part of the path after the route's own; empty when it has none. */
  readonly id: string
  query(name: string): string | null
  readonly extra: unknown
}

interface Route<Props> {
  readonly path: string
  readonly props: (values: RouteValues) => Props
}

const route = <Props = Record<never, never>>(
  path: string,
  props: (values: RouteValues) => Props = () => ({}) as Props,
): Route<Props> => ({ path, props })

const whole = (text: string): number => parseDecimal(text) ?? 0
const wholeOrNull = (text: string | null): number | null => (text === null ? null : parseDecimal(text))
const textIn = (extra: unknown, name: string): string | null =>
  isJsonMap(extra) && typeof extra[name] === 'string' ? extra[name] : null

const modes: readonly unknown[] = ['realName', 'realNameCheck', 'realHead', 'realHeadCheck']
const modeOr = (extra: unknown, fallback: VerificationMode): VerificationMode =>
  modes.includes(extra) ? (extra as VerificationMode) : fallback

/**
 * All pages of the app: where they stand, and what each takes from its location. Nothing in a location can
 * fail: what is missing or malformed falls back. An extra is checked by its page when it is a record.
 */
export const routes = {
  welcome: route('/welcome'),
  login: route('/login'),
  phoneLogin: route('/phone-login'),
  fillInformation: route('/fill-information', ({ query }) => ({
    needInviteCode: parseBool(query('needInviteCode')),
    inviteCode: query('inviteCode'),
    confirmSex: parseBool(query('confirmSex')),
  })),
  rootTab: route('/', ({ query }) => ({
    tabKey: query('tabKey')?.trim() || null,
    tab: wholeOrNull(query('tab')),
  })),

  settings: route('/settings', ({ query }) => ({ customerUrl: query('customerUrl') ?? '' })),
  accountSecurity: route('/account-security'),
  messageSettings: route('/message-settings'),
  messageGuide: route('/message-guide', ({ extra }) => ({
    title: parseString(isJsonMap(extra) ? extra.title : null, '消息设置'),
    imageUrl: parseString(isJsonMap(extra) ? extra.imageUrl : null),
  })),
  privacySettings: route('/privacy-settings'),
  feeSettings: route('/fee-settings'),
  youthMode: route('/youth-mode'),
  aboutUs: route('/about-us', ({ query }) => ({ customerUrl: query('customerUrl') })),

  personalHome: route('/personal-home/:userId', ({ id }) => ({ userId: whole(id) })),
  aiHall: route('/ai-hall', ({ query }) => ({
    hideNav: parseBool(query('hideNav')),
    hideTop: parseBool(query('hideTop')),
  })),
  aiCreate: route('/ai-create', ({ query }) => ({ robotId: wholeOrNull(query('robotId')) })),
  aiMy: route('/ai-my'),
  aiAudioCall: route('/ai-audio-call'),
  featureUnavailable: route('/feature-unavailable', ({ query }) => ({
    feature: query('feature')?.trim() || '功能不可用',
  })),
  editProfile: route('/edit-profile'),
  vipCenter: route('/vip-center', ({ query }) => ({
    targetIndex: query('targetIndex') ?? '',
    triggerType: query('triggerType') ?? '',
  })),
  recharge: route('/recharge'),
  visitor: route('/visitor'),
  taskCenter: route('/task-center'),
  levelCenter: route('/level-center'),
  reportRecord: route('/report-record'),
  reportDetail: route('/report-detail/:reportId', ({ id }) => ({ reportId: id })),
  reportSubmit: route('/report-submit/:userId', ({ id, extra }) => ({
    userId: whole(id),
    initialReportType: textIn(extra, 'initialReportType'),
    initialDetail: textIn(extra, 'initialDetail'),
  })),

  chat: route('/chat/:id', ({ id, query, extra }) => ({
    id,
    nickname: query('nickname') ?? '',
    quoteInfo: isJsonMap(extra) ? ((extra.quoteInfo ?? null) as unknown) : null,
  })),
  chatSetting: route('/chat-setting/:id', ({ id, query }) => ({
    id,
    nickname: query('nickname'),
    avatarUrl: query('avatarUrl'),
  })),
  systemMessageList: route('/system-message-list/:targetId', ({ id }) => ({ targetId: id })),
  contacts: route('/contacts', ({ query }) => ({ title: query('title') || '好友' })),
  callRecords: route('/call-records', ({ query }) => ({ title: query('title') || '通话' })),

  publishTrend: route('/publish-trend', ({ query, extra }) => ({
    groupId: wholeOrNull(query('groupId')),
    groupName: query('groupName') ?? '',
    draft: extra,
  })),
  dynamicDetail: route('/dynamic-detail/:postId', ({ id, extra }) => ({ postId: whole(id), post: extra })),
  circleDynamic: route('/circle-dynamic/:groupId', ({ id, query }) => ({
    groupId: whole(id),
    groupName: query('groupName') ?? '',
  })),
  myDynamic: route('/my-dynamic', ({ query }) => ({
    userId: wholeOrNull(query('userId')),
    nickname: query('nickname') ?? '',
    isSelf: query('isSelf') !== 'false',
  })),
  dynamicSquare: route('/dynamic-square'),

  storyHistory: route('/story-history'),
  storyPlayer: route('/story-player/:audioId', ({ id, query }) => ({
    audioId: whole(id),
    continuePlay: parseBool(query('continuePlay')),
  })),
  listenPager: route('/listen-pager'),

  matchmaker: route('/matchmaker'),
  fateCalculate: route('/fate-calculate'),
  fateFilter: route('/fate-filter'),
  fateHistory: route('/fate-history'),
  fateResult: route('/fate-result', ({ extra }) => ({ result: extra })),
  fateShare: route('/fate-share'),
  videoMatch: route('/video-match'),
  videoDating: route('/video-dating'),

  webview: route('/webview', ({ query }) => ({ url: query('url') ?? '', title: query('title') ?? '' })),
  applyInvoice: route('/apply-invoice'),
  authCenter: route('/auth-center'),
  realNameAuth: route('/real-name-auth', ({ extra }) => ({ mode: modeOr(extra, 'realName') })),
  realPeopleAuth: route('/real-people-auth', ({ extra }) => ({ mode: modeOr(extra, 'realHead') })),
  updateWechat: route('/update-wechat', ({ query }) => ({
    wxNum: query('wxNum'),
    attentionContent: query('attentionContent'),
  })),
  tagManager: route('/tag-manager', () => ({ limit: 10 })),
  voiceSign: route('/voice-sign'),
  publishVideo: route('/publish-video'),
  updateNickname: route('/update-nickname', ({ query }) => ({ nickname: query('nickname') ?? '' })),
  updateSign: route('/update-sign', ({ query }) => ({ sign: query('sign') ?? '' })),
  updateInterestTag: route('/update-interest-tag'),
  bindPhone: route('/bind-phone', ({ query }) => ({ mobile: query('mobile') })),
  cancellationReason: route('/cancellation-reason'),
  imagePreview: route('/image-preview', ({ extra }) => {
    const given = isJsonMap(extra) ? extra : {}
    return {
      images: Array.isArray(given.images) ? given.images.filter((url) => typeof url === 'string') : [],
      initialIndex: parseInt(given.initialIndex),
      reportUserId: parseInt(given.reportUserId),
    }
  }),
  videoPreview: route('/video-preview', ({ extra }) => ({
    videoUrl: textIn(extra, 'videoUrl') ?? '',
    coverUrl: textIn(extra, 'coverUrl') ?? '',
  })),
  devTest: route('/dev-test'),
  phoneCall: route('/phone-call'),
}

export type RouterKey = keyof typeof routes
/** What the page of a route is given. */
export type PropsOf<K extends RouterKey> = ReturnType<(typeof routes)[K]['props']>

const byFirstPart = new Map(
  Object.entries(routes).map(([key, { path }]) => {
    const [, name = '', parameter] = path.split('/')
    return [name, { page: key as RouterKey, takesId: parameter !== undefined }]
  }),
)

/** The page of a location and its properties; null when no page stands there. */
export function matchRoute(
  path: string,
  query: string,
  extra: unknown = null,
): { page: RouterKey; props: object } | null {
  const [, name = '', ...rest] = path.split('/')
  const found = byFirstPart.get(name)
  if (!found || rest.length !== (found.takesId ? 1 : 0)) return null
  const values = new URLSearchParams(query)
  const props = routes[found.page].props({
    id: decoded(rest[0] ?? ''),
    query: (wanted) => values.get(wanted),
    extra,
  })
  return { page: found.page, props }
}

function decoded(part: string): string {
  try {
    return decodeURIComponent(part)
  } catch {
    return part
  }
}
