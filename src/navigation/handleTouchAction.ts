import { isWebAddress } from '~/core/isWebAddress'
import { parseDecimal } from '~/core/json'
import { readStoredUserId } from '~/core/KeyValueStore'
import { type RecordOf, record, text } from '~/core/record'
import { isAbort } from '~/core/signals'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showToast } from '~/ui/feedback/toast'
import { actionHandlers } from './actionHandlers'
import { go, push } from './navigation'
import * as open from './openPages'

/** What a server text, button or banner leads to: the name of an effect, and what it is about. */
export const TouchAction = record('TouchAction', {
  touchType: text.strict(),
  touchValue: text.strict(),
})
export type TouchAction = RecordOf<typeof TouchAction>

/** Gets the value without white space around it; empty when there is none. */
type Effect = (value: string, title: string) => unknown

const ignore: Effect = () => {}
const page =
  (path: string): Effect =>
  () =>
    push(path)
const tab =
  (key: string, subTab?: string): Effect =>
  () =>
    open.goMainTab(key, { subTab })
const withText =
  (run: Effect): Effect =>
  (value, title) =>
    value && run(value, title)
const withId =
  (run: (id: number) => unknown): Effect =>
  (value) => {
    const id = parseDecimal(value)
    return id !== null && Number.isSafeInteger(id) && run(id)
  }
const call = (media: 'Video' | 'Voice') =>
  withId((userId) => actionHandlers.startCallWithPriceSheet({ userId, source: 'Chat', media }))

const webPage = withText((url, title) => open.openWebView(url, { title }))
const editProfile: Effect = () => open.openEditProfile()
const personalHome = withId(open.openPersonalHome)
const vipCenter: Effect = () => open.openVipCenter()
const youthMode: Effect = () => open.openYouthModeSwitch()
const chat = withText((peerId) => open.openChat(peerId))

const effects = new Map<string, Effect>(
  Object.entries({
    Url: webPage,
    OpenUrlView: webPage,
    OpenUrlPage: webPage,
    H5: webPage,
    WebView: webPage,

    OtherHomePage: personalHome,
    OpenUserCard: personalHome,
    MineHomePage: () => open.openPersonalHome(readStoredUserId() ?? 0),
    EditMineHomePage: editProfile,
    HomeTown: editProfile,
    Birthday: editProfile,
    Figure: editProfile,
    School: editProfile,
    Professional: editProfile,
    MySign: open.openUpdateSign,
    Voice: open.openVoiceSign,
    ApplyVideoAuth: open.openPublishVideo,
    BindPhoneNum: () => open.openBindPhone(),
    Teenager: youthMode,
    LiveTeenager: youthMode,

    main_page: tab('home'),
    FriendHome: tab('home'),
    Recommend: tab('home', 'recommend'),
    Nearby: tab('home', 'nearby'),
    Post: tab('dynamic'),
    Find: tab('find'),
    Video: tab('find'),
    AudioMy: tab('find'),
    Message: tab('message'),
    UserCenter: tab('mine'),
    login: () => go('/login'),

    PrivateChat: chat,
    打开私聊: chat,
    MessageSetting: open.openMessageSettings,
    SystemNotice: () => open.openSystemMessageList('systemNoticeSender'),
    FriendNotice: () => open.openSystemMessageList('friendNoticeSender'),

    RealHead: () => open.openRealPeopleAuth('realHead'),
    RealHeadCheck: () => open.openRealPeopleAuth('realHeadCheck'),
    RealName: () => open.openRealNameAuth('realName'),
    RealNameCheck: () => open.openRealNameAuth('realNameCheck'),
    AuthCenter: open.openAuthCenter,

    Recharge: open.openRecharge,
    VipCenter: vipCenter,
    OpenVip: vipCenter,
    TaskCenter: open.openTaskCenter,
    Level: open.openLevelCenter,

    Report: withId((userId) => open.openReportSubmit(userId)),
    ReportCenter: open.openReportRecord,
    ReportDetail: (id) => open.openReportDetail(id),

    PostPager: open.openDynamicSquare,
    MyPost: () => open.openMyDynamic(),
    PubPost: () => open.openPublishTrend(),
    PostDetail: withId((postId) => open.openDynamicDetail(postId)),

    VideoMatch: page('/video-match'),
    VideoDating: page('/video-dating'),
    Marriage: page('/fate-calculate'),
    AudioPage: open.openListenPager,
    AIRobotList: open.openAiHall,

    VideoCall: call('Video'),
    VideoCallPrice: call('Video'),
    VoiceCall: call('Voice'),
    VoiceCallPrice: call('Voice'),

    AIChatPay: withId((id) => id > 0 && actionHandlers.showAiChatPaySheet(id)),
    ChargeRelation: withText((value) => actionHandlers.showChargeRelationDialog(value)),
    SignPopup: () => actionHandlers.showSignInPopup(),
    downloadApk: withText((url) => actionHandlers.downloadApk(url)),
    WeChat: withText(async (text) => {
      await platform.clipboard.write(text)
      showToast('复制成功')
    }),
    MessagePopup: withText((text) =>
      showConfirmDialog(text, { showTitle: false, showCancel: false, confirmText: '我知道了' }),
    ),
  }),
)

/** Names of features that this app does not have. */
const withoutEffect = [
  ...['LiveRoom', 'OpenLiveRoom', 'FamilyTab', 'FamilyHome', 'EnterFamily', 'JoinFamily', 'FamilyList'],
  ...['FamilyAction', 'OpenFamilyCard', 'OpenFamilyOperation', 'WelcomeNewMember', 'WelcomeVisitor'],
  ...['InviteRealHead', 'ValuePackage', 'QuickVoice', 'FriendAuth', 'Game', 'GameCenter', 'Follow', 'Friend'],
  ...['IntimateFriend', 'IntimateLevelUp', 'LoveSpace', 'ShareActivity', 'None', 'PlumFlower', 'AccostWords'],
  ...['FateCome', 'RoyalPage', 'BlindRulePage', 'OpenRedPacket', 'DressUpCenter', 'RecoverDetail'],
  'OpenAddFastReply',
]
for (const name of withoutEffect) effects.set(name, ignore)

export const touchTypes: readonly string[] = [...effects.keys()]

/**
 * Runs an action that the server names. Returns at once and never fails: what it does not know it ignores,
 * but for a web address, which it opens.
 */
export function handleTouchAction(touchType: string, touchValue?: string | null, title = ''): void {
  const type = touchType.trim()
  const value = touchValue?.trim() ?? ''
  if (!type && !value) return
  const effect = effects.get(type) ?? (isWebAddress(value) ? webPage : ignore)
  const failed = (error: unknown) => isAbort(error) || log.error(`Action ${type} failed`, error)
  try {
    Promise.resolve(effect(value, title)).catch(failed)
  } catch (error) {
    failed(error)
  }
}
