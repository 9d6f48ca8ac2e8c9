const env = (import.meta.env ?? {}) as Record<string, string | undefined>
/** The address from which the app itself was loaded: the local service serves everything from one address. */
const origin = typeof location === 'undefined' ? 'http://127.0.0.1:8787' : location.origin
/** Ends an address in "/", so that paths can be put behind it. */
const folder = (address: string): string => address.replace(/\/*$/, '/')
const api = folder(env.VITE_API_URL ?? `${origin}/api`)
const cdn = folder(env.VITE_CDN_URL ?? `${origin}/cdn`)
const web = folder(env.VITE_WEB_URL ?? `${origin}/web`)
/** The address of something that stands beside the service's API; the build can name another address. */
const besideApi = (path: string): string => new URL(path, api).href
/** The address that names the city of a position. The key of the map service is added there, not in the app. */
const reverseGeocodeUrl = env.VITE_REVERSE_GEOCODE_URL ?? besideApi('/map/regeo')
const list = (setting = ''): readonly string[] =>
  setting
    .split(',')
    .map((one) => one.trim())
    .filter(Boolean)

/** What a build knows of the services that it talks to. Without settings it talks to the local service. */
export const buildSettings = {
  /** The edition that the app starts with. */
  edition: env.VITE_EDITION ?? 'common',
  urls: {
    api,
    developmentApi: env.VITE_DEVELOPMENT_API_URL ?? `${origin}/api/`,
    cdn,
    web,
    bucket: env.VITE_BUCKET_URL ?? `${origin}/bucket/`,
    uploads: folder(env.VITE_UPLOADS_URL ?? cdn),
  },
  /**
   * Addresses that only a browser uses; a phone has programs of its own for this. Messages and calls go over
   * WebSockets.
   */
  inBrowser: {
    api,
    web,
    im: env.VITE_IM_URL ?? besideApi('/ws/im'),
    rtc: env.VITE_RTC_URL ?? besideApi('/ws/call'),
    places: new URL('places', reverseGeocodeUrl).href,
  },
  /** Further addresses of the API, for when the first does not answer. */
  furtherApis: list(env.VITE_API_FURTHER_URLS ?? (env.VITE_API_URL ? '' : `${origin}/line2/api/`)),
  /**
   * Whether the service takes coins once for what comes again after a lost answer (docs/service.md, "Money"). Otherwise
   * only the user asks again for what costs coins.
   */
  chargesOnce: !env.VITE_API_URL || env.VITE_CHARGES_ONCE === 'true',
  /**
   * The service's public keys in PEM form: only the service can read a request. Without a setting the app asks the
   * service for its key.
   */
  publicKey: { android: env.VITE_RSA_PUBLIC_KEY, ohos: env.VITE_RSA_PUBLIC_KEY_OHOS },
  /** Made up for the local service: `scripts/build.mjs` names those that a build for a real one still has. */
  keys: {
    weChatAppId: env.VITE_WECHAT_APP_ID ?? 'local-wechat',
    im: env.VITE_IM_APP_KEY ?? 'k51hidwq7x3ab',
    rtc: env.VITE_RTC_APP_ID ?? 'local-rtc',
    map: env.VITE_MAP_KEY ?? 'local-map',
    crashReport: env.VITE_CRASH_APP_ID ?? 'a3b91c7e20',
    fingerprintOrganisation: env.VITE_FINGERPRINT_ORGANISATION ?? 'QpZrTe4WnYb2LsUk9GmA',
    fingerprintPublicKey: env.VITE_FINGERPRINT_PUBLIC_KEY ?? '',
  },
  /** The shop from which the app was installed, for phones that do not know it. */
  channel: env.VITE_CHANNEL ?? 'official',
  /** Hosts that serve packages of the app, beside the edition's own. */
  apkHosts: list(env.VITE_APK_HOSTS),
  /** Addresses whose web pages may use the app's bridge, beside the edition's own web and API addresses. */
  trustedWebOrigins: list(env.VITE_TRUSTED_WEB_ORIGINS),
  /** Web pages to which a user's message may lead, by their paths below the edition's web address. */
  pagesForPeers: {
    games: list(env.VITE_GAME_PAGES ?? 'party.html'),
    customerService: list(env.VITE_CUSTOMER_SERVICE_PAGES ?? 'service.html'),
  },
  /** User numbers from which the live service sends its commands, beside its accounts without a number. */
  trustedSenders: new Set(list(env.VITE_IM_TRUSTED_SENDERS).map(Number)),
  huaweiTermsUrl: env.VITE_HUAWEI_TERMS_URL,
  /** The address that answers with one line of text about the caller's address and its region. */
  ipLocationUrl: env.VITE_IP_LOCATION_URL ?? besideApi('/map/ip'),
  reverseGeocodeUrl,
} as const
