import { log } from '~/platform/log'
import { buildSettings } from './buildSettings'
import { Value } from './Notifier'

export type EditionCode = 'common' | 'nolo'

/** An edition of the app: its name, the addresses of its service and its looks. */
export interface EditionRecord {
  readonly code: EditionCode
  readonly name: string
  /** The next two are sent with each request, as "p" and "p2". */
  readonly shortCode: string
  readonly versionedCode: string
  readonly urls: {
    readonly api: string
    readonly developmentApi: string
    readonly cdn: string
    readonly web: string
    /** The address that takes uploads; ends in "/". */
    readonly bucket: string
    /** The address below which uploads can be read afterwards, whatever address views use just now. */
    readonly uploads: string
  }
  readonly keys: {
    readonly weChatAppId: string
    readonly im: string
    readonly rtc: string
    readonly map: string
    readonly crashReport: string
    readonly fingerprintOrganisation: string
    readonly fingerprintPublicKey: string
  }
  readonly brand: Brand
}

export interface Brand {
  readonly colors: {
    readonly primary: string
    readonly gradientStart: string
    readonly gradientEnd: string
    /** A colour dark enough for small words on white, and for white words on it. */
    readonly deep: string
  }
  readonly texts: {
    readonly company: string
    readonly filing: string
    /** The greeting of a new user, above the terms to agree to. */
    readonly welcome: string
    /** The next ones are paths below the edition's web address. */
    readonly userAgreement: string
    readonly privacyPolicy: string
    readonly personalInfoList: string
    readonly thirdPartyList: string
    readonly reportProof: string
    readonly rechargeAgreement: string
    readonly antiFraudGuide: string
    readonly platformRules: string
  }
  readonly assets: Readonly<Record<BrandAsset, string>>
}

export type BrandAsset =
  | 'logo'
  | 'splash'
  /** Pictures of light at the top of pages and of dialogs. */
  | 'pageTop'
  | 'dialogHeader'
  | 'loginBackground'
  | 'welcomeBackground'
  | 'defaultHead'

const texts: Brand['texts'] = {
  company: '暖屿科技有限公司',
  filing: '',
  welcome: '',
  userAgreement: 'protocol/user.html',
  privacyPolicy: 'protocol/privacy.html',
  personalInfoList: 'protocol/personal-info.html',
  thirdPartyList: 'protocol/third-party.html',
  reportProof: 'protocol/report-proof.html',
  rechargeAgreement: 'protocol/recharge.html',
  antiFraudGuide: 'protocol/anti-fraud.html',
  platformRules: 'protocol/rules.html',
}

const common: EditionRecord = {
  code: 'common',
  name: '暖屿',
  shortCode: 'C1',
  versionedCode: 'C1_1',
  urls: buildSettings.urls,
  keys: buildSettings.keys,
  brand: {
    colors: { primary: '#FF4DA6', gradientStart: '#F21861', gradientEnd: '#FF66CC', deep: '#D91E6B' },
    texts,
    assets: {
      logo: 'assets/images/common/logo.png',
      splash: 'assets/images/common/splash.png',
      pageTop: 'assets/images/common/bg_main_top.webp',
      dialogHeader: 'assets/images/common/bg_dialog.webp',
      loginBackground: 'assets/images/login/bg_login.png',
      welcomeBackground: 'assets/images/login/bg_welcome.png',
      defaultHead: 'assets/images/common/icon_default_head.png',
    },
  },
}

const nolo: EditionRecord = {
  ...common,
  code: 'nolo',
  name: 'Nolo',
  shortCode: 'N1',
  versionedCode: 'N1_1',
  brand: {
    ...common.brand,
    colors: { primary: '#FF5B4D', gradientStart: '#FF4433', gradientEnd: '#F518D0', deep: '#D92D20' },
    texts: { ...texts, welcome: '欢迎使用Nolo。' },
    assets: {
      ...common.brand.assets,
      pageTop: 'packages/brand_nolo/assets/images/common/bg_main_top.webp',
      dialogHeader: 'packages/brand_nolo/assets/images/common/bg_dialog.webp',
      loginBackground: 'packages/brand_nolo/assets/images/login/bg_login.webp',
    },
  },
}

const editions: Readonly<Record<EditionCode, EditionRecord>> = { common, nolo }

export const allEditions = (): EditionRecord[] => Object.values(editions)
export const hasEdition = (code: string): code is EditionCode => Object.hasOwn(editions, code)

/** The edition that the app shows now: that of the build, unless somebody tries another (`chosenEdition.ts`). */
export const shownEdition = new Value(common)
if (hasEdition(buildSettings.edition)) shownEdition.set(editions[buildSettings.edition])
else log(`Edition ${buildSettings.edition} is unknown, ${common.code} takes its place`)

export const currentEdition = (): EditionRecord => shownEdition.state

export function setEditionCode(code: string): void {
  if (hasEdition(code)) shownEdition.set(editions[code])
}

/**
 * What the editions do in different ways, side by side; the function gives the value of the current edition:
 *
 *     export const cardLook = perEdition({ common: { photoHeight: 80 }, nolo: { photoHeight: 90 } })
 *     cardLook().photoHeight
 *
 * A feature has one such table for its looks. Where the layout differs too, the table holds the views.
 */
export function perEdition<T>(values: Readonly<Record<EditionCode, T>>): () => T {
  return () => values[currentEdition().code]
}
