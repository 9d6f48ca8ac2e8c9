import { parseBool } from '~/core/json'
import { withQuery } from '~/navigation/location'
import { go, push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import type { TouchEffects } from '~/navigation/touchActions'

/** Which check a verification page runs. */
export type VerificationMode = 'realName' | 'realNameCheck' | 'realHead' | 'realHeadCheck'

const modes: readonly unknown[] = ['realName', 'realNameCheck', 'realHead', 'realHeadCheck']
const modeOr = (extra: unknown, fallback: VerificationMode): VerificationMode =>
  modes.includes(extra) ? (extra as VerificationMode) : fallback

export const pages = {
  login: page('/login', {
    load: () => import('./login/LoginLandingPage'),
    nolo: () => import('./login/NoloLoginLandingPage'),
  }),
  phoneLogin: page('/phone-login', {
    load: () => import('./login/PhoneLoginPage'),
    nolo: () => import('./login/NoloPhoneLoginPage'),
  }),
  fillInformation: page('/fill-information', {
    load: () => import('./registration/FillInfoPage'),
    nolo: () => import('./registration/BrandFillInfoPage'),
    read: ({ query }) => ({
      needInviteCode: parseBool(query('needInviteCode')),
      inviteCode: query('inviteCode'),
      confirmSex: parseBool(query('confirmSex')),
    }),
  }),
  authCenter: page('/auth-center', {
    load: () => import('./verification/AuthCenterPage'),
    feature: '实名认证',
  }),
  realNameAuth: page('/real-name-auth', {
    load: () => import('./verification/RealNamePage'),
    read: ({ extra }) => ({ mode: modeOr(extra, 'realName') }),
    feature: '实名认证',
  }),
  realPeopleAuth: page('/real-people-auth', {
    load: () => import('./verification/RealPeoplePage'),
    read: ({ extra }) => ({ mode: modeOr(extra, 'realHead') }),
    feature: '实名认证',
  }),
  publishVideo: page('/publish-video', {
    load: () => import('./material/ShowMaterialPage'),
    feature: '视频发布',
  }),
  accountSecurity: page('/account-security', {
    load: () => import('./security/AccountSecurityPage'),
    feature: '账号安全',
  }),
  bindPhone: page('/bind-phone', {
    load: () => import('./security/BindPhonePage'),
    read: ({ query }) => ({ mobile: query('mobile') }),
  }),
  cancellationReason: page('/cancellation-reason', { load: () => import('./security/CancellationPage') }),
}

export const openAuthCenter = () => push('/auth-center')
/** Resolves with true once the user has passed the check. */
export const openRealNameAuth = (mode: VerificationMode = 'realName') => push<true>('/real-name-auth', mode)
export const openRealPeopleAuth = (mode: VerificationMode = 'realHead') =>
  push<true>('/real-people-auth', mode)
export const openPublishVideo = () => push('/publish-video')
/** Resolves with true once a number is bound. */
export const openBindPhone = (mobile = '') =>
  push<true>(withQuery('/bind-phone', { mobile: mobile.trim() && mobile }))

export const touchActions: TouchEffects = {
  login: () => go('/login'),
  AuthCenter: openAuthCenter,
  RealName: () => openRealNameAuth('realName'),
  RealNameCheck: () => openRealNameAuth('realNameCheck'),
  RealHead: () => openRealPeopleAuth('realHead'),
  RealHeadCheck: () => openRealPeopleAuth('realHeadCheck'),
  ApplyVideoAuth: openPublishVideo,
  BindPhoneNum: () => openBindPhone(),
}
