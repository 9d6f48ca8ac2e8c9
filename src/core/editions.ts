import { log } from '~/platform/log'
import { buildSettings } from './buildSettings'

/** One edition of the app: who it is, where its service is and how it looks. */
export interface EditionRecord {
  readonly code: string
  readonly name: string
  /** Sent with each request as "p" and "p2". */
  readonly shortCode: string
  readonly versionedCode: string
  readonly applicationId: string
  readonly urls: {
    readonly api: string
    readonly developmentApi: string
    readonly cdn: string
    readonly web: string
    /** Takes uploads; ends in "/". */
    readonly bucket: string
    /** Where uploads can be read afterwards, whatever address views take just now. */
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
  }
  readonly texts: {
    readonly company: string
    readonly filing: string
    readonly welcome: string
    /** Paths below the edition's web address. */
    readonly userAgreement: string
    readonly privacyPolicy: string
    readonly personalInfoList: string
    readonly thirdPartyList: string
    readonly reportProof: string
  }
  readonly assets: Readonly<Record<BrandAsset, string>>
}

export type BrandAsset =
  'logo' | 'splash' | 'dialogHeader' | 'loginBackground' | 'welcomeBackground' | 'defaultHead'

const texts: Brand['texts'] = {
  company: '暖屿科技有限公司',
  filing: '',
  welcome: '',
  userAgreement: 'protocol/user.html',
  privacyPolicy: 'protocol/privacy.html',
  personalInfoList: 'protocol/personal-info.html',
  thirdPartyList: 'protocol/third-party.html',
  reportProof: 'protocol/report-proof.html',
}

const common: EditionRecord = {
  code: 'common',
  name: '暖屿',
  shortCode: 'C1',
  versionedCode: 'C1_1',
  applicationId: 'com.example.warmisle',
  urls: buildSettings.urls,
  keys: buildSettings.keys,
  brand: {
    colors: {
      primary: '#FF5B4D',
      gradientStart: '#FF8A5C',
      gradientEnd: '#FF5B4D',
    },
    texts,
    assets: {
      logo: 'assets/images/common/logo.png',
      splash: 'assets/images/common/splash.png',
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
  applicationId: 'com.example.nolo',
  brand: {
    ...common.brand,
    colors: { primary: '#7B5CFF', gradientStart: '#A07BFF', gradientEnd: '#7B5CFF' },
  },
}

const editions: ReadonlyMap<string, EditionRecord> = new Map(
  [common, nolo].map((edition) => [edition.code, edition]),
)
const fallbackCode = common.code

let code = buildSettings.edition
if (!editions.has(code)) {
  log(`Edition ${code} is unknown, ${fallbackCode} takes its place`)
  code = fallbackCode
}

export const allEditions = (): EditionRecord[] => [...editions.values()]
export const hasEdition = (wanted: string): boolean => editions.has(wanted)
export const currentEdition = (): EditionRecord => editions.get(code) ?? common
/** Whether the pages take the layouts of the brand edition. */
export const isNolo = (): boolean => currentEdition().code === 'nolo'

export function setEditionCode(wanted: string): void {
  if (editions.has(wanted)) code = wanted
}
