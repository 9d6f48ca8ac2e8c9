// `npm run build`: the app in dist/, for the service that the settings in the environment name.
import { build, install, root } from './prepare.mjs'

/** The settings whose values in `core/buildSettings.ts` are made up for the local service. */
const settings = [
  ...['VITE_WECHAT_APP_ID', 'VITE_IM_APP_KEY', 'VITE_RTC_APP_ID', 'VITE_MAP_KEY', 'VITE_CRASH_APP_ID'],
  ...['VITE_FINGERPRINT_ORGANISATION', 'VITE_FINGERPRINT_PUBLIC_KEY'],
  ...['VITE_GAME_PAGES', 'VITE_CUSTOMER_SERVICE_PAGES'],
]

await install()
// Vite reads settings from .env files as well.
const { loadEnv } = await import('vite')
Object.assign(process.env, loadEnv('production', root, 'VITE_'))
await build('--only-app')
console.log('The app is in dist/')

const left = process.env.VITE_API_URL ? settings.filter((name) => process.env[name] === undefined) : []
if (left.length > 0) console.log(`These settings still have values of the local service:\n${left.join('\n')}`)
